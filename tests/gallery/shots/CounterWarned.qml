import ".."

ShellWindow {
    place: "counter"
    warnings: ["No connection. Tell the kitchen: KOT #6.", "Not printed yet. Tell the kitchen: 1 Naan of KOT #7."]
    news: "Could not save the photo: the disk of this computer is full. Delete what you no longer need, and try again. Nothing else is lost."
}
