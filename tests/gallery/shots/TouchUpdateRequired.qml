// Too old
import ".."
import Tillora.Touch

TouchShot { UpdateGate {} }
