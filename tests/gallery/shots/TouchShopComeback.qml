import ".."

TouchShot {
    readonly property string product: "80 mm paper rolls, box of 24"
    screen: "ShopPage"
    varies: true
    steps: [`tap ${product}`, "press Back", `tap ${product}`, "press Back", `tap ${product}`, "sees Still thinking it over?"]
}
