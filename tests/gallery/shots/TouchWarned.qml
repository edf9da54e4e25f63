import ".."

TouchShot {
    low: true
    warnings: ["No connection. Tell the kitchen: KOT #6.", "Not printed yet. Tell the kitchen: 1 Naan of KOT #7."]
    news: "Could not save the photo: this phone has no room left. Delete what you no longer need, and try again."
}
