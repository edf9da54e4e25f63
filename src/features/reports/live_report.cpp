#include "features/reports/live_report.h"
#include "moc_live_report.cpp"
