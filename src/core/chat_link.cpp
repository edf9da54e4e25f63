#include "core/chat_link.h"
#include <algorithm>

std::optional<QString> chatNumber(const QString &phone)
{
    QString digits;
    std::ranges::copy_if(phone, std::back_inserter(digits), [](QChar c) { return c >= u'0' && c <= u'9'; });
    if (digits.size() < 10 || digits.size() > 15)
        return std::nullopt;
    const bool isAbroad = phone.trimmed().startsWith('+');       // and says where
    return digits.size() == 10 && !isAbroad ? "91" + digits : digits;
}

QUrl chatLink(const QString &number, const QString &text)
{
    return QUrl("https://wa.me/" + number + "?text=" + QString::fromLatin1(QUrl::toPercentEncoding(text)));
}
