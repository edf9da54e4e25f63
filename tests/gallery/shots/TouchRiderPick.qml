// As a rider
import ".."

RiderShot { steps: ["tap To pick up…"] }
