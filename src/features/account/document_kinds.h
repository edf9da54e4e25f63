#pragma once
// The kinds of documents that the devices of a restaurant share: bills, and boards such as its tables. For each, what one device may send
// for another, and which right a change needs. The account goes by the same table.
#include <QString>
#include <algorithm>
#include <initializer_list>
#include <optional>

// By the names under which they are stored and sent.
namespace DocKind {
inline constexpr QLatin1String bill("order"), tableOrder("run"), floorPlan("floor"), heldCart("hold"), kitchenStatus("kds"), printJob("pj"), printStation("prs"),
    delivery("dlv"), riderDuty("rdr"), booking("bk"), dayOpening("dop"), dayClose("day"), shift("sft"), purchase("po"), points("loy"), rating("gfb"),
    guestCall("call"), guestOrder("qr"), webOrder("qrd");
}

// A device tells the others of its changes over the local network. When it has no internet, they may send to the account what everybody
// who bills may do: for the rest they would lend it their own person's rights. They say whose change it is, and the account asks whether that
// person may make it, too.
enum class Peers { MaySend, MaySendSome, Hear, HearNothing };   // "some": peer_changes.cpp says which; "nothing": only the account has them

struct DocumentKind {
    QLatin1String code;
    std::initializer_list<const char *> rights;      // one of them is needed to change it, where an operation has none of its own; none: all staff may
    Peers peers;
    bool endsUnlisted = false;                       // what isn't among all that the account has is over
};

inline constexpr DocumentKind documentKinds[]{
    {DocKind::bill, {"bill"}, Peers::MaySendSome},
    {DocKind::tableOrder, {"bill"}, Peers::MaySendSome, true},
    {DocKind::floorPlan, {"floor"}, Peers::Hear},
    {DocKind::heldCart, {"bill"}, Peers::MaySendSome},
    {DocKind::kitchenStatus, {"kds", "bill"}, Peers::MaySend},
    {DocKind::printJob, {}, Peers::MaySend},
    {DocKind::printStation, {}, Peers::MaySend},
    {DocKind::delivery, {"bill"}, Peers::MaySend},
    {DocKind::riderDuty, {"bill", "deliver", "collect"}, Peers::Hear},       // whoever takes the riders' cash notes it there
    {DocKind::booking, {"bill"}, Peers::MaySend},
    {DocKind::dayOpening, {"bill", "day"}, Peers::MaySendSome},
    {DocKind::dayClose, {"day"}, Peers::Hear},
    {DocKind::shift, {"bill", "day"}, Peers::MaySend},
    {DocKind::purchase, {"stock", "stock.admin"}, Peers::Hear},
    {DocKind::points, {"loyalty"}, Peers::Hear},
    {DocKind::rating, {"feedback"}, Peers::Hear},
    {DocKind::guestCall, {"bill"}, Peers::MaySend, true},
    {DocKind::guestOrder, {"bill"}, Peers::HearNothing, true},
    {DocKind::webOrder, {"bill"}, Peers::HearNothing},
};

// Nothing for a kind that this version doesn't know.
inline const DocumentKind *documentKind(const std::optional<QString> &code)
{
    const auto found = std::ranges::find_if(documentKinds, [&code](const DocumentKind &kind) { return code == kind.code; });
    return found == std::end(documentKinds) ? nullptr : found;
}

inline bool peersHearOf(const std::optional<QString> &code)
{
    const DocumentKind *kind = documentKind(code);
    return kind && kind->peers != Peers::HearNothing;
}
