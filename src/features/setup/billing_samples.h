#pragma once
// A bill and a KOT that show what the billing settings come to, on the screen and on paper.
#include "core/providers.h"
#include "features/menu/menu_models.h"
#include "features/printing/escpos.h"
#include "features/printing/print_host.h"
#include "features/setup/upi_qr.h"
#include "features/account/account.h"

struct BillingSample {
    Restaurant restaurant;                   // with the settings
    Menu menu;
    QString by;                              // the name of who makes it
    qint64 now = 0;                          // seconds
    std::optional<UpiTarget> payInto = {};
    bool isKot = false;                      // or a bill
};

// As a printer gets it, with the restaurant's logo.
void writeSample(EscPos &slip, const BillingSample &sample, const QByteArray &logo);

// Whether it is on paper.
Task<bool> printBillingSample(Providers &providers, BillingSample sample, std::shared_ptr<PrintHost> host);
