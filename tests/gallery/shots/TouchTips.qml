// After a month: who is owed their tips.
import ".."

TouchShot { place: "reports"; steps: ["tap Last 7 days", "tap Pay out tips", "press Escape"] }
