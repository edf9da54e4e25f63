#pragma once
// Several devices may change one saved cart, or the note of one table, without hearing of each other: what they did adds up. The
// account knows only whole documents, so each device makes its change anew on what has come from others before it is sent.
#include "features/billing/bill_line.h"

struct MergedCart {
    JsonObject cart = {};                    // empty: there is none any more
    QList<BillLine> cookedTwice = {};        // both have sent it to the kitchen, or one has while the other billed it
};
// All three as saved carts are stored. `was`: how the device knew it, `next`: what it made of that, `now`: what others have made of it.
MergedCart mergedCart(const JsonObject &now, const JsonObject &was, const JsonObject &next);

// The same for how far the kitchen is with a bill: it and the bar may both be at work on it.
JsonObject mergedStages(const JsonObject &now, const JsonObject &was, const JsonObject &next);

QString mergedNote(const QString &now, const QString &was, const QString &next);
