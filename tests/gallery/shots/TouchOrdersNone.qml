import ".."

// No guests at any table.
TouchShot { place: "orders"; steps: ["tap Running"] }
