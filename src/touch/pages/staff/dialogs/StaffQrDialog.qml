import Tillora.Touch

// The same as with a new code: on phones its picture is there already.
StaffCodeDialog {}
