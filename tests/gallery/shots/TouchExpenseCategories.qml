import ".."

TouchShot { screen: "ExpenseCategoriesPage"; steps: ["tap Marketing shown"] }
