import ".."

TouchShot { screen: "ExpenseFormPage"; low: true; steps: ["fill Amount: 7360", "tap Gas & fuel"] }
