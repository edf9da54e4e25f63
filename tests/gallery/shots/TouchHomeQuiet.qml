import ".."

// The restaurant at a glance while its kitchen has nothing to do.
TouchShot {}
