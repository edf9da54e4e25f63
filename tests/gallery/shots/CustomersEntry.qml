// After a month: what is behind an entry, which can be reversed.
import ".."

ShellWindow { place: "customers"; steps: ["fill Search name or phone: tejas mo", "click Tejas More, 9000000146, ₹225, due", "click Added to dues, 8:05 am · From the old book, +₹225"] }
