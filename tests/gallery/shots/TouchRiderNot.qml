// As a rider
import ".."

RiderShot { steps: ["tap #34, Picked up", "sees Next stop", "tap Couldn't deliver", "sees Wrong address"] }
