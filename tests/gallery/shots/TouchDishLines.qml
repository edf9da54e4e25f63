import ".."

// As a list, with barcodes.
TouchShot { bill: "lunch"; steps: ["click List", "fill Search dishes: water"] }
