// After a month: the bills of today.
import ".."

TouchShot { place: "orders" }
