import ".."
import Tillora.Windows

OuterWindow { page: WinSignInPage {} }
