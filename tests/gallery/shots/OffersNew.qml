import ".."

ShellWindow {
    place: "offers"
    steps: ["click New offer", "fill Offer name: Third naan free", "click Buy X get Y", "click All days", "click Returning customers", "click Create offer"]
}
