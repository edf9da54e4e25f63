#pragma once
// How the restaurant wants its bills, KOTs and tokens.
#include "features/billing/bill_math.h"
#include "features/billing/bill_numbers.h"
#include "features/billing/order_type.h"

enum class OnSave { JustSave, PrintBill, PrintKot, PrintBoth };   // what prints when a counter bill is saved
QString onSaveCode(OnSave choice);
QString onSaveLabel(OnSave choice);
QString onSaveHelp(OnSave choice);
OnSave onSaveFromCode(const QString &code);

struct BillingSettings {
    bool splitKotByStation = true;
    QString tokenPrefix = QStringLiteral("T");
    int tokenCopies = 1;
    bool splitTokenByStation = true;
    bool itemSummary = false;                // at the end of the printed bill
    OnSave onSave = OnSave::JustSave;
    QStringList notePresets = {};            // quick notes for lines
    Rounding rounding = Rounding::Nearest;
    bool shareHeldCarts = false;             // with all devices
    bool whatsAppBill = false;
    bool calculateChange = true;             // from the cash received
    OrderTypes heroOrderTypes = {};          // on the counter board of the home page
    bool heroReadyRow = true;
    NumberFormat numberFormat = {};

    bool printsBill() const { return onSave == OnSave::PrintBill || onSave == OnSave::PrintBoth; }
    bool printsKot() const { return onSave == OnSave::PrintKot || onSave == OnSave::PrintBoth; }

    // A setting that is absent or of another kind than expected has its default.
    static BillingSettings of(const Restaurant &restaurant);
    bool operator==(const BillingSettings &) const = default;
};
