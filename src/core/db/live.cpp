#include "core/db/live.h"
#include "moc_live.cpp"
