#pragma once
// Paying by UPI: the ids that money goes to, and the links that a guest's payment app opens.
#include <QString>

bool isValidUpiId(const QString &text);   // "annapurna@okbank"
QString upiLink(const QString &upiId, const QString &payee, qint64 paise, const QString &note = {});
