import ".."

TouchShot {
    screen: "MenuImportPage"
    steps: ["click Paste rows", "click Show an example", "click Check 4 rows"]
}
