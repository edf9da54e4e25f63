#pragma once
// The six characters with which somebody joins a restaurant's staff, and the links and QR codes that carry them.
#include <QString>
#include <QUrl>
#include <optional>

namespace StaffCode {
inline constexpr int length = 6;

QString normalize(const QString &text);               // as typed into the boxes: passes over what can't be part of a code
QString fromText(const QString &text, const QUrl &site);   // the same, or that of a message from the owner, which holds it or its link
QString display(const QString &code);                 // "ABC DEF"
std::optional<QString> whole(const QString &text);    // only a text that is one code, but for blanks and hyphens
std::optional<QString> fromQr(const QString &scanned, const QUrl &site);   // or a join link, or the code alone
}

// `site` is the product's web site.
namespace JoinLink {
QString forCode(const QString &code, const QUrl &site);
std::optional<QString> codeFromLink(const QString &text, const QUrl &site);
std::optional<QString> codeFromReferrer(const QString &referrer);   // of the installation
}
