import ".."

TouchShot {
    screen: "MenuImportPage"
    onReady: page => page.paste(false, "Number\tDish\tNet\tFood\n1\tTea\t20\tVeg\n2\tCoffee\t30\tVeg\n3\tMutton Biryani\t380\tNon-veg")
    steps: ["click Check 3 rows"]
}
