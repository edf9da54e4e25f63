// As a rider
import ".."

RiderShot { steps: ["tap #34, Picked up", "sees Next stop", "seesNo Starting the trip", "tap #34, Collect …", "sees Give back"] }
