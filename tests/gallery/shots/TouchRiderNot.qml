// As a rider
import ".."

RiderShot { steps: ["tap Picked up", "sees Next stop", "tap Couldn't deliver", "sees Wrong address"] }
