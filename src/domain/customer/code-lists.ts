export interface CodeMeaning {
  code: string;
  meaning: string;
}

/** Named option lists for the filters and forms of customers. */
export type CrmConstants = Record<string, CodeMeaning[]>;

export interface VehicleColour {
  dataId: string;
  parentId?: string | null;
  data: string;
}

export interface BaseVehicleName {
  id: string;
  parentId?: string | null;
  commonType: string;
  commonName: string;
}

/** The option lists of the customer form. */
export interface CustomerBaseData {
  profession?: string[];
  customerSource?: string[];
  certificateType?: string[];
  objectProperty?: string[];
  distance?: string[];
  workingCondtion?: string[];
  visitorLevel?: string[];
  reason?: string[];
  purpose?: string[];
  visitMode?: string[];
  vehicleColor?: VehicleColour[];
  subjectMatter?: { data: string }[];
  deliveryLocus?: { data: string }[];
  baseVehicleName?: BaseVehicleName[];
  vehicleStrain?: { vehicleStrain: string }[];
  /** From the name of an entry to its code. */
  buyType?: Record<string, string>;
  visitAddr?: Record<string, string>;
}

/** One entry of a tree of codes; roots have no `parentId`. */
export interface BaseOtherRecord extends CodeMeaning {
  id: string;
  parentId?: string | null;
}

/** Services that a lead may want besides the vehicle, and the fields that hold them. */
export const clueServiceFlags = [
  { name: '挂靠', key: 'tryDriveFlag' },
  { name: '保险', key: 'insuranceFlag' },
  { name: '上装', key: 'partFlag' },
  { name: '服务', key: 'serviceFlag' },
] as const;

/** How much a customer means to the dealership. */
export const customerStandings = ['一般客户', '战略客户', '大客户'];
