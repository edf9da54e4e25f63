#pragma once
// A QR code as a card to print: black on white, whatever the program's colours are.
#include <QByteArray>
#include <QString>

struct QrCard {
    QString table, caption, restaurant, address;       // table: may be empty
    QString of = QStringLiteral("menu");               // then what it leads to, for the file's name

    QString fileName() const;                          // "table-T1-qr.png"
    QByteArray png() const;
};
