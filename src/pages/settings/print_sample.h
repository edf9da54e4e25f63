#pragma once
#include "core/async/task.h"
#include "features/menu/menu_models.h"
#include "features/printing/printer_config.h"

class QObject;
struct Restaurant;

// A bill or KOT as this printer would print it, or the master KOT. Says how it went; whether it was sent.
Task<bool> printSample(const QObject *page, Restaurant restaurant, PrinterConfig printer, Menu menu, bool master = false);
