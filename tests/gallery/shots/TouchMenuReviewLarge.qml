import ".."

TouchShot {
    screen: "MenuImportPage"
    textScale: 1.3
    steps: ["click Paste rows", "click Show an example", "click Check 4 rows"]
}
