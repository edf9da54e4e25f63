/*
 * Answers what the sheets ask about amounts, accounts and tax, with a fallback where a lookup
 * finds nothing.
 */
#include "features/exports/export_context.h"
#include "core/money/money.h"

QString ExportContext::money(qint64 paise) const { return inr(paise, currency, currency == QStringLiteral("₹")); }

QString ExportContext::account(const QString &id) const { return accountNames.value(id, id); }

QString ExportContext::generatedText() const { return generated.toString(QStringLiteral("dd/MM/yyyy HH:mm")); }

std::optional<QString> ExportContext::gstinOf(const Bill &bill) const
{
    // Looked up by id among the saved customers. A GSTIN that fails the check counts as none, so
    // its bill is sorted with the sales to consumers.
    const Customer *customer = bill.customer ? customers.find(bill.customer->id) : nullptr;
    const QString gstin = customer ? customer->gstin.value_or(QString()).trimmed().toUpper() : QString();
    return isValidGstin(gstin) ? std::optional(gstin) : std::nullopt;
}

QString ExportContext::hsnOf(const BillLine &line) const
{
    // No menu, a dish no longer in it and an empty code all end at the common code.
    const Dish *dish = menu ? menu->dishes.find(line.dishId) : nullptr;
    const QString code = dish ? dish->hsn.value_or(QString()) : QString();
    return code.isEmpty() ? restaurantService : code;
}

bool isTaxedByPlatform(const Bill &bill) { return bill.platform && bill.platform->terms.platformPaysGst; }
