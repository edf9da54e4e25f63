import ".."

TouchShot {
    screen: "MenuImportPage"
    steps: ["click Paste rows", "click Show an example", "click Check 4 rows", "click Tick all", "click Add 4 items", "click Add to menu"]
}
