/*
 * Reduces a typed phone number to digits with a dialling code in front and builds the link that
 * opens a chat with it.
 */
#include "core/chat_link.h"
#include "core/countries/countries.h"
#include <algorithm>

std::optional<QString> chatNumber(const QString &phone, const QString &country)
{
    QString digits;
    std::ranges::copy_if(phone, std::back_inserter(digits), [](QChar c) { return c >= u'0' && c <= u'9'; });
    if (digits.size() < 10 || digits.size() > 15)
        return std::nullopt;
    const bool isAbroad = phone.trimmed().startsWith('+');       // and says where
    if (digits.size() == 11 && digits.startsWith('0') && !isAbroad)
        digits.remove(0, 1);                                     // as it is dialled within the country
    // Eleven or more digits, or a leading plus, count as having their dialling code already.
    if (digits.size() != 10 || isAbroad)
        return digits;
    const Country *here = countryByCode(country);
    if (here && here->code != u"IN" && digits.startsWith('0'))
        digits.remove(0, 1);
    // From India, 09876543210 loses its zero above and becomes 919876543210. An unknown country
    // also gets 91.
    return (here ? here->dial : QStringLiteral("91")) + digits;
}

QUrl chatLink(const QString &number, const QString &text)
{
    const QString chat = "https://wa.me/" + number;
    return QUrl(text.isEmpty() ? chat : chat + "?text=" + QString::fromLatin1(QUrl::toPercentEncoding(text)));
}
