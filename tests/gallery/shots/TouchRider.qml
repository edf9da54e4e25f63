// As a rider
import ".."

RiderShot {}
