#include "features/exports/export_context.h"
#include "core/money/money.h"

QString ExportContext::money(qint64 paise) const { return inr(paise, currency, currency == QStringLiteral("₹")); }

QString ExportContext::account(const QString &id) const { return accountNames.value(id, id); }

QString ExportContext::generatedText() const { return generated.toString(QStringLiteral("dd/MM/yyyy HH:mm")); }
