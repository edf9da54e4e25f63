#pragma once
// Links and QR codes by which someone who is signed in elsewhere signs this computer in.
#include <QString>
#include <optional>

struct PcLink {
    static std::optional<QString> fromSignInLink(const QString &text);   // its secret; nothing when it is no such link
    static QString qrPayload(const QString &code) { return "TILLORA:PC:" + code; }
};
