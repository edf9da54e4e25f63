#pragma once
// Barcodes and item codes of dishes: the dish behind one, and what is wrong with those typed for a dish.
#include "features/menu/menu_models.h"

QString normalCode(const QString &code);     // codes are the same when these are
bool hasCode(const Dish &dish, const QString &code);               // one of its barcodes, or its item code
const Dish *dishWithCode(const Menu &menu, const QString &code);   // by its barcode; one that can be sold, if there are several
const Dish *dishWithPlu(const Menu &menu, const QString &code);    // the same by its item code

QStringList splitBarcodes(const QString &text);       // typed or scanned one after the other; each once
bool isEan13(const QString &code);                    // with the right check digit
QString barcodeKind(const QString &code);             // "EAN-13", "UPC-A", "EAN-8", or nothing

// What to correct, or nothing. The dish that they are typed for is `dishId`, empty for a new one.
std::optional<QString> barcodesProblem(const QStringList &codes, const Menu &menu, const QString &dishId);
std::optional<QString> pluProblem(const QString &code, const Menu &menu, const QString &dishId);
