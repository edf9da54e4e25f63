// As a rider
import ".."

RiderShot { steps: ["tap Done…"] }
