import ".."
import Tillora.Windows

OuterWindow { varies: true; page: WinSignInPage {} }
