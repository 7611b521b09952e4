/** Permission and module codes. They are compared as texts: leading zeros belong to them. */
export const PopedomCodes = {
  StockBrowse: {
    Vehicle: '107010',
    Parts: '158510',
  },
  Customer: {
    Statistics: '4545',
  },
  Vehicle: {
    Browse: '80101040',
  },
  Parts: {
    Browse: '80103040',
    CostDisplay: '00201000',
  },
  Report: {
    Market: {
      Customer: '80104010',
      Delivery: '80101030',
      Periphry: '80105010',
      Sale: '80101010',
    },
    Parts: {
      Fix: '80102010',
      StockIn: '80103020',
      StockOut: '80103030',
      Trend: '80102050',
    },
  },
  Function: {
    MyCalendar: '80106210',
    MyApproval: '80107010',
  },
  Index: {
    MaintainCount: '80106014',
    MaintainMoney: '80106015',
    VehicleOrderCount: '80106011',
    VehicleSaleCount: '80106012',
    PartSaleMoney: '80106013',
  },
  Crm: {
    MyCustomer: '80104020',
    AllCustomer: '80104021',
    PublicCustomer: '80104022',
    EditMaintenance: '80104023',
    MapCustomer: '80104030',
    SkipLevel: '80104021',
    NewCustomer: {
      Examine: '10151720',
      Check: '10151710',
    },
    CustomerFollowUp: {
      Examine: '10151920',
      Check: '10151910',
    },
  },
  Finance: {
    MoneyQuery: '80108010',
    ReceivableQuery: '80108020',
    PaymentRequest: '40101010',
  },
  Contract: {
    ContractList: '80107020',
    AllUsers: '10201220',
    AllDepartment: '10201210',
    Quotation: '80109010',
    NewDocuments: '10202010',
    SupplyCar: '10202015',
    ReplacementVehicles: '10202016',
    SubmitApproval: '10202020',
    Cancellation: '10202030',
    ExportPdf: '10202070',
    VehicleCost: '00101000',
  },
  Budget: {
    Budget: '10180310',
    ApprovalBudget: '10180320',
    RevokeRecord: '10180322',
    AdditionalFees: '10180325',
  },
  PartCheck: {
    Index: '15858010',
    Create: '158580',
  },
} as const;
