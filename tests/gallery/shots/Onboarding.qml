import ".."
import Tillora.Windows

OuterWindow { page: WinOnboardingPage {} }
