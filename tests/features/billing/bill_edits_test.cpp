/*
 * Covers the history of a bill's edits in its three steps. billChanges compares two bills and
 * yields short JSON arrays, describeChange turns such an array into words for the reader, and
 * keptEdits limits how much history stays with the bill. The stored form is compared letter by
 * letter, since bills saved earlier have to stay readable.
 */
#include "core/money/money.h"
#include "features/billing/bill_edits.h"
#include <gtest/gtest.h>

namespace {

// The bill that the edits start from. Its total isn't worked out from the lines, so changing a
// line here leaves the total alone unless the edit sets it too. The note has spaces around it to
// show that they don't count.
Bill bill()
{
    Bill bill{.id = "B1", .number = "INV-001", .seriesLetter = "A"};
    bill.lines = {{.id = "L1", .dishId = "D1", .name = "Tea", .qty = 1, .price = 1500},
                  {.id = "L2", .dishId = "D2", .name = "Cake", .qty = 0.5, .price = 999}};
    bill.adjusts = {{.source = AdjustSource::Discount, .percent = true, .value = 10, .name = "Regular"}};
    bill.payments = {{"cash", 5000}};
    bill.note = " spicy ";
    bill.total = 5000;
    return bill;
}

// The stored changes, and what the history then says: kind, title and detail.
std::pair<std::string, QStringList> edited(const std::function<void(Bill &)> &edit)
{
    // Made anew for each edit, so the cases can't affect one another.
    Bill after = bill();
    edit(after);
    std::pair<std::string, QStringList> result;
    for (const JsonArray &change : billChanges(bill(), after)) {
        const auto name = [](const QString &account) { return account == u"cash" ? QString("Cash") : QString("Card"); };
        const ChangeText text = describeChange(change, name, [](qint64 paise) { return formatPaise(paise, "₹"); });
        result.first += writeJson(change);
        // The kind is used as an index into the three signs: added, changed and removed, in the
        // order of the enum.
        result.second << QString("+~-").mid(int(text.kind), 1) + ' ' + text.title + (text.detail ? ": " + *text.detail : QString());
    }
    return result;
}

// Makes an edit of a chosen size. The letter é takes two bytes in UTF-8 but counts once in a
// QString, so a limit measured in bytes would give other results below.
BillEdit editOf(qint64 at, qsizetype count, qsizetype letters)
{
    BillEdit edit{.at = at};
    for (qsizetype i = 0; i < count; ++i)
        edit.changes << JsonArray{"nt", nullptr, jsonText(QString(letters, u'é'))};
    return edit;
}

}

TEST(BillEdits, AreStoredAndTold)
{
    // Lines are matched by id: the cake with a new id counts as one added and one removed, at 0.5
    // × 999 = 499.5, rounded to 500. Adjustments are compared by the label people see. A new cap
    // or id therefore changes nothing, and the two at 12.5% are recorded once.
    struct {
        std::function<void(Bill &)> edit;
        const char *stored;
        // A payment made in one part is named without its amount, unless the amount is the one
        // thing that changed: cash to cash shows ₹50 and ₹65, but cash to a split shows just Cash
        // on the left.
        QStringList told;
    } cases[] = {
        {[](Bill &) {}, "", {}},
        {[](Bill &b) { b.lines[0].qty = 2, b.total = 6500; }, R"(["q","Tea",1,2]["tt",5000,6500])",
         {"~ Tea quantity: 1 → 2", "~ Total: ₹50 → ₹65"}},
        {[](Bill &b) { b.lines[1].id = "L3"; }, R"(["+","Cake",0.5,500]["-","Cake",0.5,500])",
         {"+ Cake added: 0.5 × · ₹5", "- Cake removed: 0.5 × · ₹5"}},
        {[](Bill &b) { b.lines[0].price = 2000, b.lines[0].variant = "Half", b.lines[0].note = "hot"; },
         R"(["r","Tea",1500,2000]["v","Tea",null,"Half"]["in","Tea",null,"hot"])",
         {"~ Tea price: ₹15 → ₹20", "~ Tea options: none → Half", "~ Tea note: none → hot"}},
        {[](Bill &b) { b.adjusts[0].cap = 100, b.adjusts[0].id = "R1"; }, "", {}},
        {[](Bill &b) { b.adjusts[0].value = 12.5, b.adjusts += b.adjusts[0]; }, R"-(["a+","Regular (12.5%)"]["a-","Regular (10%)"])-",
         {"+ Regular (12.5%) added", "- Regular (10%) removed"}},
        {[](Bill &b) { b.type = OrderType::Delivery; }, R"(["t","b","v"])", {"~ Order type: Billing → Delivery"}},
        {[](Bill &b) { b.customer = BillCustomer{"C1", "Asha"}; }, R"(["cu",null,"Asha"])", {"+ Customer added: Asha"}},
        {[](Bill &b) { b.note = "spicy"; }, "", {}},
        {[](Bill &b) { b.note.reset(); }, R"(["nt","spicy",null])", {"~ Bill note: spicy → none"}},
        {[](Bill &b) { b.payments = {{"cash", 3000}, {"dcard", 2000}}; }, R"(["p",[["cash",5000]],[["cash",3000],["dcard",2000]]])",
         {"~ Payment: Cash → Cash ₹30 + Card ₹20"}},
        {[](Bill &b) { b.payments = {{"cash", 6500}}; }, R"(["p",[["cash",5000]],[["cash",6500]]])", {"~ Payment: Cash ₹50 → Cash ₹65"}},
        {[](Bill &b) { b.payments.clear(); }, R"(["p",[["cash",5000]],[]])", {"~ Payment: Cash → nothing"}},
        {[](Bill &b) { b.tip = BillTip{.amount = 500}; }, R"(["tp",0,500,null,"Pool"])", {"+ Tip added: ₹5 · Pool"}},
    };
    for (const auto &c : cases)
        EXPECT_EQ(edited(c.edit), std::pair(std::string(c.stored), c.told));
}

TEST(BillEdits, AreToldWhateverIsStored)
{
    // What is stored may be incomplete or of an unknown kind and must still give a text. A missing
    // amount reads as 0, a payment list that is a number as nothing, and a part without an amount
    // is left out. If a tip changes in both amount and receivers, the amounts are told.
    struct { const char *stored; ChangeText told; } cases[] = {
        {R"(["tp",500,500,"Pool","Ravi, Om"])", {ChangeKind::Changed, "Tip", "Pool → Ravi, Om"}},
        {R"(["tp",500,700,"Pool","Om"])", {ChangeKind::Changed, "Tip", "500 → 700"}},
        {R"(["tp",500,0,"Pool",null])", {ChangeKind::Removed, "Tip removed", "500"}},
        {R"(["cu","Asha",null])", {ChangeKind::Removed, "Customer removed", "Asha"}},
        {R"(["cu","Asha","Om"])", {ChangeKind::Changed, "Customer changed", "Asha → Om"}},
        {R"(["+",5])", {ChangeKind::Added, "5 added", " × · 0"}},
        {R"(["p",7,[["cash",1],["cash"],["dcard",2]]])", {ChangeKind::Changed, "Payment", "nothing → cash 1 + dcard 2"}},
        {R"(["zz",1])", {ChangeKind::Changed, "Other changes"}},
        {"[]", {ChangeKind::Changed, "Other changes"}},
    };
    // Names and amounts are passed through unformatted, so the expected texts show exactly what
    // describeChange took from the array.
    const auto sameText = [](const QString &id) { return id; };
    const auto paise = [](qint64 amount) { return QString::number(amount); };
    for (const auto &c : cases)
        EXPECT_EQ(describeChange(parseJson(c.stored).value().as_array(), sameText, paise), c.told) << c.stored;
}

TEST(BillEdits, AreKeptAsFarAsABillCanCarryThem)
{
    const auto stamps = [](const QList<BillEdit> &edits) {
        QList<qint64> stamps;
        for (const BillEdit &edit : edits)
            stamps << edit.at;
        return stamps;
    };
    QList<BillEdit> many;
    for (int at = 1; at <= 21; ++at)
        many << editOf(at, 1, 5);
    // Of 21 edits the oldest is dropped and 20 remain.
    EXPECT_EQ(stamps(keptEdits(many)).first(), 2);
    EXPECT_EQ(keptEdits(many).size(), 20);

    // [[1,"","",[["nt",null,"é…"]]],[2,"","",[["nt",null,"é…"]]]] has 55 other letters.
    const auto two = [](qsizetype letters) { return QList{editOf(1, 1, letters), editOf(2, 1, 100)}; };
    // The text may be 12,288 letters long. Here 12,133 + 100 + 55 reach that exactly and both
    // edits stay. One letter more and the older edit goes.
    EXPECT_EQ(stamps(keptEdits(two(12'288 - 100 - 55))), (QList<qint64>{1, 2}));
    EXPECT_EQ(stamps(keptEdits(two(12'289 - 100 - 55))), (QList<qint64>{2}));

    EXPECT_EQ(keptEdits({editOf(1, 150, 10)})[0].changes.size(), 100);
    // A change takes 314 letters here, so neither 100 nor 50 of them fit, but 25 do, which is 100
    // halved twice.
    EXPECT_EQ(keptEdits({editOf(1, 150, 300)})[0].changes.size(), 25);
    // One change of 20,000 letters is over the limit by itself, yet it is kept, so the latest edit
    // doesn't end up empty.
    EXPECT_EQ(keptEdits({editOf(1, 2, 20'000)})[0].changes.size(), 1);
    EXPECT_TRUE(keptEdits({}).isEmpty());
}
