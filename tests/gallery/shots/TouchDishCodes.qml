import ".."

TouchShot {
    screen: "BarcodesPage"
    textScale: 1.3
    steps: ["click Mineral Water", "fill Barcode: 8904063200013", "click Add"]
}
