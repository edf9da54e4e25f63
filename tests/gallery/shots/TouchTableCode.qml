// After a month
import ".."
import Tillora.Touch

TouchShot { screen: "QrSitePage"; varies: true; steps: ["tap T4 QR code", "sees Scan to see the menu & order"] }
