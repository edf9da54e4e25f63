import ".."

TouchShot { screen: "ItemFormPage" }
