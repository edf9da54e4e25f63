/*
 * Gives two sets of settings as JSON objects with short keys. The first has the basics of a
 * restaurant and is also what the other outlets start from, so a change there reaches them too.
 * The second adds what the demo's month uses, such as loyalty, ordering by phone and delivery, and
 * one entry for each suggested delivery platform. No key is in both.
 */
#include "cloud/demo/demo.h"
#include "features/billing/platform_setup.h"

namespace cloud {

JsonObject demoSettings()
{
    return {
        {"rp.ph", "9876543210"},
        {"rp.em", "hello@spiceroute.example"},
        {"rp.web", "www.spiceroute.example"},
        {"rp.addr", "14 Lane 6, Koregaon Park\nPune, Maharashtra 411001"},
        {"rp.gst", "27AAKCS4821M1ZW"},
        {"rp.fssai", "11521034000123"},
        {"hr.wk", {"1100-2300", "1100-2300", "1100-2300", "1100-2300", "1100-2330", "1000-2330", "1000-2300"}},   // from Monday
        {"tx.on", 1},
        {"inv.px", "SR-"},
        {"inv.rst", "fy"},
    };
}

JsonObject monthSettings()
{
    JsonObject settings{{"dy.cl", 1},        // the drawer is counted each evening
                        {"upi.ac", "UPIGPA"},
                        {"ly.on", 1}, {"ly.mr", 20}, {"ly.wo", 1},
                        {"op.qr", 1},            // guests pay from their phones
                        {"qr.on", 1}, {"qr.ord", 1}, {"qr.cw", 1}, {"qr.fb", 1}, {"bl.fb", 1},
                        {"ws.tg", "Home-style thalis & slow-cooked biryani"}, {"ws.fe", {"ac", "wifi", "upi", "fam"}},
                        {"xc.cfwrs2", "Flowers & decoration"}, {"xh.mkt", 1},
                        {"rp.loc", {18.5362, 73.8939}},
                        {"dl.on", 1}, {"dl.cb", {30, 3000, 60, 5000, 120, 8000}}, {"dl.fr", 150000}, {"dl.min", 15000}, {"dl.fee", 3000}, {"dl.fkm", 500},
                        {"qr.dl", 1}};
    // Each app is a copy, so the suggestions themselves stay as they are. Both ids come from the
    // name and must be set before toJsonString(), or the stored text would lack them while the key
    // already uses the new id.
    for (DeliveryPlatform app : suggestedPlatforms({})) {
        app.id = app.name.toLower();         // part of a key
        app.accountId = app.name.toUpper();  // what it owes until its payout, see openBooks()
        settings[DeliveryPlatform::key(app.id).toStdString()] = jsonText(app.toJsonString());
    }
    return settings;
}

}
