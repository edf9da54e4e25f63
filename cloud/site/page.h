#pragma once
// A page of a restaurant's guest website. It looks as the restaurant has designed it.
#include "cloud/routes.h"
#include "features/billing/bill_line.h"
#include "features/website/site_design.h"

namespace cloud {

struct Site {
    Restaurant restaurant;
    QString slug;
    SiteDesign design;

    QString link(const QString &path) const;                         // to another page, for an attribute
    QString money(qint64 paise) const;
    Reply page(const QString &title, const QString &body, int status = 200) const;   // `title` is plain text, `body` HTML
};

// Answers /t/KEY?s=spiceroute and the like. What is wrong is told on a page.
using SitePage = Reply (*)(Call &call, const Site &site);
Reply onSite(Call &call, SitePage show);
template <SitePage show>
Reply on(Call &call) { return onSite(call, show); }

// What the guest has typed into the page's form; `most` characters of it count.
struct GuestForm {
    explicit GuestForm(const Call &call);
    QString text(const QString &name, int most = 100) const;
    QStringList texts(const QString &name) const;
    qsizetype countsIn(const QString &start) const;                  // fields whose names begin so, with a number above 0
    std::optional<QString> filled(const QString &name, int most = 100) const;
    QString id() const;                                              // that the page has given it

private:
    QUrlQuery m_form;
};
// A form that is sent to the page that it is on. Sent twice it counts once; whoever comes back to it finds an empty one.
QString formOf(const QString &fields);
// What is told in `html` follows what happens while the page is open, as the page behind `link` has it. There is one on a page, and it gives
// the page its address: a form was sent once, however often its guest goes back, forward or loads the page again.
QString renewed(const QString &link, const QString &html);
QString field(const QString &label, const QString &name, const QString &attributes = {});

// The dishes, with a field for the quantity of each where something can be ordered; and what was ordered with them.
QString menuList(const Call &call, const Site &site, bool orders);
QList<BillLine> orderedLines(const Call &call, const Site &site);    // refuses an empty order

bool paysOnline(const Call &call, const Site &site);                 // guests pay their bill here

[[noreturn]] void sorry(const char *why);

}
