// After a month: a bill that waits for its payment.
import ".."

TouchShot { place: "orders"; steps: ["tap SR-1172, ₹672"] }
