/*
 * Finds the six-character code in what a person types, pastes or scans, or in what an installation
 * brings along, and builds the join link that carries it. The strict readers end in `whole`, which
 * takes a text or refuses it. `normalize` is the lenient one: it keeps what it can use, and
 * `fromText` falls back on it when it finds neither a link nor a code.
 */
#include "features/auth/staff_code.h"
#include "core/ids.h"
#include "features/growth/referral_code.h"
#include <QRegularExpression>
#include <QStringList>

QString StaffCode::normalize(const QString &text)
{
    QString code;
    // Characters that `idCharacter` doesn't know are passed over, and those after the sixth are
    // ignored, so the result may be shorter than a code but not longer.
    for (const QChar typed : text)
        if (const auto character = idCharacter(typed); character && code.size() < length)
            code += *character;
    return code;
}

QString StaffCode::display(const QString &code)
{
    return code.size() == length ? code.left(3) + ' ' + code.mid(3) : code;
}

std::optional<QString> StaffCode::whole(const QString &text)
{
    const QString typed = withoutGaps(text);
    const QString code = normalize(typed);
    // Both lengths count: `normalize` would cut seven characters to six, and would drop a wrong
    // one without a word.
    return typed.size() == length && code.size() == length ? std::optional(code) : std::nullopt;
}

std::optional<QString> StaffCode::fromQr(const QString &scanned, const QUrl &site)
{
    static const QRegularExpression webAddress(QStringLiteral("^https?://"), QRegularExpression::CaseInsensitiveOption);
    const QLatin1String prefix("TILLORA:JOIN:");
    const QString text = scanned.trimmed();
    if (text.startsWith(prefix, Qt::CaseInsensitive))
        return whole(text.mid(prefix.size()));
    return webAddress.match(text).hasMatch() ? JoinLink::codeFromLink(text, site) : whole(text);
}

QString StaffCode::fromText(const QString &text, const QUrl &site)
{
    static const QRegularExpression link(QStringLiteral("https?://\\S+/j/[0-9a-z]{6}\\b"), QRegularExpression::CaseInsensitiveOption);
    static const QRegularExpression code(QStringLiteral("\\b([0-9a-z]{3} ?[0-9a-z]{3})( in Tillora)? \\(works once"), QRegularExpression::CaseInsensitiveOption);
    // The link goes first, because `normalize` would make a code of the first usable characters of
    // any message.
    if (const auto found = JoinLink::codeFromLink(link.match(text).captured(), site))
        return *found;
    return whole(code.match(text).captured(1)).value_or(normalize(text));
}

QString JoinLink::forCode(const QString &code, const QUrl &site)
{
    return site.toString(QUrl::StripTrailingSlash) + "/j/" + code;
}

std::optional<QString> JoinLink::codeFromLink(const QString &text, const QUrl &site)
{
    const QUrl link(text.trimmed());
    const QStringList path = link.path().split('/', Qt::SkipEmptyParts);
    const bool isOurs = link.host() == site.host() || link.host() == "www." + site.host();
    return isOurs && path.size() == 2 && path.first() == QLatin1String("j") ? StaffCode::whole(path.last()) : std::nullopt;
}

std::optional<QString> JoinLink::codeFromReferrer(const QString &referrer)
{
    return StaffCode::whole(referrerValue(referrer, QStringLiteral("join")));
}
