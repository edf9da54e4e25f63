// As a rider
import ".."

RiderShot { steps: ["tap #34, Picked up", "sees Next stop", "seesNo Starting the trip", "tap #34, Collect …", "tap UPI", "sees Paid"] }
