// After a month: who did what.
import ".."

TouchShot { screen: "AuditPage" }
