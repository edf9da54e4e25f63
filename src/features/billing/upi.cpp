/*
 * Checks the form of UPI ids and builds payment links in rupees.
 */
#include "features/billing/upi.h"
#include "core/web_links.h"
#include <QRegularExpression>

bool isValidUpiId(const QString &text)
{
    static const QRegularExpression form(QRegularExpression::anchoredPattern(u"[a-zA-Z0-9._-]{2,256}@[a-zA-Z][a-zA-Z0-9]{1,63}"));
    return form.match(text.trimmed()).hasMatch();
}

QString upiLink(const QString &upiId, const QString &payee, qint64 paise, const QString &note)
{
    // Put together from whole numbers, so no rounding can creep in. The paise are padded to two
    // digits: 12305 gives "123.05", and 5 gives "0.05".
    const QString rupees = QStringLiteral("%1.%2").arg(paise / 100).arg(paise % 100, 2, 10, QLatin1Char('0'));
    const QString link = QStringLiteral("upi://pay?pa=") + formText(upiId) + "&pn=" + formText(payee) + "&am=" + rupees + "&cu=INR";
    return note.isEmpty() ? link : link + "&tn=" + formText(note);
}
