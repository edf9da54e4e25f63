import ".."

TouchShot {
    screen: "MenuImportPage"
    steps: ["click ChatGPT / Gemini"]
}
