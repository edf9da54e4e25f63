#pragma once
// A saved bill as a guest gets it by message: as text, and as a picture that looks like the printed one.
#include "features/orders/bill_texts.h"
#include "features/printing/bill_ticket.h"
#include <QImage>

struct SharedBill {
    Restaurant restaurant;
    Bill bill;
    ById<MoneyAccount> accounts = {};
    std::optional<SlipLoyalty> loyalty = {};
    qint64 paidAlready = 0;                  // of a bill that isn't settled yet

    QString text() const;                    // *bold* as chat programs write it
    QString fileName() const;
    QImage picture(const QImage &logo) const;   // can be drawn on any thread
    int draw(QPainter &painter, const QImage &logo) const;   // gives its height
};
