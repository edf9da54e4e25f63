#include "core/push/push_taps.h"
#include "moc_push_taps.cpp"
