// Somebody new waits for their bill.
import ".."

TouchShot { ask: "customer"; steps: ["fill Name or phone: Om Prakash"] }
