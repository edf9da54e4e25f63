/*
 * Checks referral codes that were typed or came with an install referrer. refCodeFrom() takes the
 * "ref" value out of the referrer and puts it through the same normalizing as typed text, so
 * callers get a code of the full form or nothing.
 */
#include "features/growth/referral_code.h"
#include "core/ids.h"
#include <QRegularExpression>
#include <QUrlQuery>

QString withoutGaps(QString text)
{
    return text.removeIf([](QChar letter) { return letter.isSpace() || letter == '-'; });
}

std::optional<QString> normalizeRefCode(const QString &text)
{
    // The last eight may be any character here because idCharacter() has already passed each one;
    // a single refused character rejects the whole text.
    static const QRegularExpression form(QStringLiteral("^[0-9]{2}.{8}\\z"));
    QString code;
    for (const QChar typed : withoutGaps(text)) {
        const auto character = idCharacter(typed);
        if (!character)
            return std::nullopt;
        code += *character;
    }
    return form.match(code).hasMatch() ? std::optional(code) : std::nullopt;
}

std::optional<QString> agentCodeOf(const QString &text)
{
    static const QRegularExpression sixDigits(QStringLiteral("^[0-9]{6}\\z"));
    const QString code = withoutGaps(text);
    return sixDigits.match(code).hasMatch() ? std::optional(code) : std::nullopt;
}

QString referralShareText(const QString &code, const QUrl &site)
{
    return "I use Tillora for billing, KOTs and tables at my restaurant. Install with my link: " + site.toString(QUrl::StripTrailingSlash) + "/r/" + code
         + " Referral code: " + code;
}

QString referrerValue(const QString &referrer, const QString &key)
{
    QString text = referrer.trimmed();
    // Decodes only if no plain "=" is there: "ref%3D26abcdefgh" becomes "ref=26abcdefgh". Decoding
    // a text that already has one could turn an encoded "&" inside a value into a separator.
    if (!text.contains('=') && text.contains(QLatin1String("%3d"), Qt::CaseInsensitive))
        text = QUrl::fromPercentEncoding(text.toUtf8());
    return QUrlQuery(text).queryItemValue(key, QUrl::FullyDecoded);
}

std::optional<QString> refCodeFrom(const QString &referrer)
{
    return normalizeRefCode(referrerValue(referrer, QStringLiteral("ref")));
}
