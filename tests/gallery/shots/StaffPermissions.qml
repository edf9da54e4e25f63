// After a month: what a cashier may do, while somebody else waits to join.
import ".."

ShellWindow {
    place: "staff"
    varies: true
    steps: ["click Add staff", "fill Full name: Om Prakash", "click KDS", "click Make code", "click Done", "click Farah Shaikh, …"]
}
