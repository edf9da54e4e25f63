#pragma once
// The codes of those who recommended us: a restaurant's, or a sales agent's.
#include <QString>
#include <optional>

class QUrl;

// Codes are typed and sent in groups: without their blanks and hyphens.
QString withoutGaps(QString text);

std::optional<QString> normalizeRefCode(const QString &text);   // a restaurant's: its id, such as "26ABCDEFGH"
std::optional<QString> agentCodeOf(const QString &text);        // six digits

QString referralShareText(const QString &code, const QUrl &site);

// What an app store says about how somebody came to us: "utm_source=friend&ref=26abcdefgh", perhaps encoded once more.
QString referrerValue(const QString &referrer, const QString &key);
std::optional<QString> refCodeFrom(const QString &referrer);
