/*
 * Checks the form for billing settings in both directions: a draft is read from a restaurant's
 * settings, and a patch is made by comparing the draft with that same restaurant. The patch names
 * the settings that were edited, with null where an edit goes back to the usual value. The table
 * of edits drives the first test, the second sends one large draft through patch and settings and
 * back, and the last covers the hints and the number entry for invoice numbers.
 */
#include "features/setup/billing_draft.h"
#include "features/settings/settings_patch.h"
#include <gtest/gtest.h>

namespace {

Restaurant with(std::string_view settings)
{
    return Restaurant().withSettings(parseJsonObject(settings));
}

// QSet::remove tells whether the key was there, so a line that was on is taken out and one that
// was off is added. The set is a copy, so the draft changes only when the result is assigned to
// it.
QSet<QString> toggled(QSet<QString> lines, const QString &key)
{
    return lines.remove(key) ? lines : lines << key;
}

// One row of the table: the settings before, an edit to the draft read from them, and the exact
// text of the patch, in which the order of the keys counts too.
struct Edit {
    // A value can be odd: 5 for rb.logo reads as off, so toggling turns the line on, which is
    // usual, and null takes the key out. 300.0 reads as the number 300 and gives no patch.
    const char *stored;
    // Typed text is tidied: " SR/ " becomes SR/, and since | separates the stored notes, "A|B, C"
    // is kept as A B|C. A reset count that is not accepted, such as "many" or "8", leaves the
    // stored 500 in place.
    std::function<void(BillingDraft &)> edit;
    // An empty text is a value of its own: "" for inv.px means no prefix, while null would bring
    // INV- back. A tip percentage keeps its number and an amount is stored a hundredfold, so "12.5
    // %, 30," gives p12.5 and f3000. Tip shares are written where they differ from the usual, 0
    // for the owner and 1 for the cashier or captain, and GONE:3 stays although the draft does not
    // list that person.
    const char *patch;
};

// Each setting changed, put back to its usual value, and typed carelessly.
const Edit edits[] = {
    {R"({})", [](BillingDraft &d) { d.prefix = " SR/ "; }, R"({"inv.px":"SR/"})"},
    {R"({})", [](BillingDraft &d) { d.prefix = " INV- "; }, R"({})"},
    {R"({})", [](BillingDraft &d) { d.prefix = ""; }, R"({"inv.px":""})"},
    {R"({"inv":{"px":"SR/"}})", [](BillingDraft &d) { d.prefix = "INV-"; }, R"({"inv.px":null})"},
    {R"({})", [](BillingDraft &d) { d.reset = InvoiceReset::Yearly; d.fyStartMonth = 1; }, R"({"inv.rst":"fy","inv.fym":1})"},
    {R"({"inv":{"rst":"m","fym":1}})", [](BillingDraft &d) { d.reset = InvoiceReset::Never; d.fyStartMonth = 4; }, R"({"inv.rst":null,"inv.fym":null})"},
    {R"({})", [](BillingDraft &d) { d.reset = InvoiceReset::Count; d.resetAfter = "10000"; }, R"({"inv.rst":"n","inv.rn":10000})"},
    {R"({"inv":{"rst":"n","rn":500}})", [](BillingDraft &d) { d.resetAfter = "9999"; }, R"({"inv.rn":null})"},
    {R"({"inv":{"rst":"n","rn":500}})", [](BillingDraft &d) { d.resetAfter = "8"; }, R"({})"},
    {R"({"inv":{"rst":"n","rn":500}})", [](BillingDraft &d) { d.resetAfter = "many"; }, R"({})"},
    {R"({"inv":{"rst":"n"}})", [](BillingDraft &d) { d.reset = InvoiceReset::Daily; d.resetAfter = "500"; }, R"({"inv.rst":"d"})"},
    {R"({})", [](BillingDraft &d) { d.dayStarts = 0; }, R"({"bd.st":0})"},
    {R"({"bd":{"st":300.0}})", [](BillingDraft &) {}, R"({})"},
    {R"({"bd":{"st":300}})", [](BillingDraft &d) { d.dayStarts = 240; }, R"({"bd.st":null})"},
    {R"({})", [](BillingDraft &d) { d.calculateChange = false; d.itemSummary = d.whatsAppBill = d.shareHeldCarts = d.feedbackQr = true; },
     R"({"bl.cc":0,"bl.sum":1,"bl.wa":1,"bl.shc":1,"bl.fb":1})"},
    {R"({"bl":{"cc":0,"sum":1,"wa":1,"shc":1,"fb":1}})",
     [](BillingDraft &d) { d.calculateChange = true; d.itemSummary = d.whatsAppBill = d.shareHeldCarts = d.feedbackQr = false; },
     R"({"bl.cc":null,"bl.sum":null,"bl.wa":null,"bl.shc":null,"bl.fb":null})"},
    {R"({"bl":{"sv":"b"}})", [](BillingDraft &d) { d.rounding = Rounding::Down; d.onSave = OnSave::PrintBoth; }, R"({"bl.ro":"dn","bl.sv":"bk"})"},
    {R"({"bl":{"ro":"up","sv":"b"}})", [](BillingDraft &d) { d.rounding = Rounding::Nearest; d.onSave = OnSave::JustSave; }, R"({"bl.ro":null,"bl.sv":null})"},
    {R"({})", [](BillingDraft &d) { d.notePresets = "Less spicy,Extra spicy ,No onion, No garlic,, Jain, Extra cheese,  Parcel,"; }, R"({})"},
    {R"({})", [](BillingDraft &d) { d.notePresets = "A|B, C"; }, R"({"bl.np":"A B|C"})"},
    {R"({})", [](BillingDraft &d) { d.notePresets = " "; }, R"({"bl.np":""})"},
    {R"({})", [](BillingDraft &d) { d.splitKotByStation = d.splitTokenByStation = false; d.tokenPrefix = "K "; d.tokenCopies = 2; },
     R"({"kot.st":0,"tok.px":"K","tok.st":0,"tok.cp":2})"},
    {R"({"kot":{"st":0},"tok":{"px":"K","st":0,"cp":2}})", [](BillingDraft &d) { d.splitKotByStation = d.splitTokenByStation = true; d.tokenPrefix = ""; d.tokenCopies = 1; },
     R"({"kot.st":null,"tok.px":null,"tok.st":null,"tok.cp":null})"},
    {R"({})", [](BillingDraft &d) { d.billLines = toggled(toggled(d.billLines, "email"), "logo"); d.kotLines = toggled(toggled(d.kotLines, "name"), "time"); },
     R"({"rb.logo":0,"rb.email":1,"rk.name":1,"rk.time":0})"},
    {R"({"rb":{"logo":0,"email":1}})", [](BillingDraft &d) { d.billLines = toggled(toggled(d.billLines, "email"), "logo"); }, R"({"rb.logo":null,"rb.email":null})"},
    {R"({"rb":{"logo":5}})", [](BillingDraft &) {}, R"({})"},
    {R"({"rb":{"logo":5}})", [](BillingDraft &d) { d.billLines = toggled(d.billLines, "logo"); }, R"({"rb.logo":null})"},
    {R"({})", [](BillingDraft &d) { d.kotFont = KotFont::Large; d.logoSize = KotFont::Small; d.upiAccount = "upi1"; },
     R"({"rk.font":"l","rb.lsz":"s","upi.ac":"upi1"})"},
    {R"({"rk":{"font":"l"},"rb":{"lsz":"s"},"upi":{"ac":"upi1"}})", [](BillingDraft &d) { d.kotFont = d.logoSize = KotFont::Medium; d.upiAccount = {}; },
     R"({"rk.font":null,"rb.lsz":null,"upi.ac":null})"},
    {R"({})", [](BillingDraft &d) { d.billFont = KotFont::Small; d.homeReadyRow = false; d.setHomeOrders({}); }, R"({"bl.rr":0,"bl.hm":[],"rb.font":"s"})"},
    {R"({"bl":{"hm":["dineIn"],"rr":0},"rb":{"font":"l"}})",
     [](BillingDraft &d) { d.billFont = KotFont::Medium; d.homeReadyRow = true; d.setHomeOrders({0, 1, 2, 3}); }, R"({"bl.rr":null,"bl.hm":null,"rb.font":null})"},
    {R"({})", [](BillingDraft &d) { d.tipsOn = false; d.tipTo = TipTo::Server; d.tipPresets = "12.5 %, 30,"; }, R"({"tp.off":1,"tp.to":"srv","tp.pr":["p12.5","f3000"]})"},
    {R"({"tp":{"off":1,"to":"srv","pr":["p5"]}})", [](BillingDraft &d) { d.tipsOn = true; d.tipTo = TipTo::Pool; d.tipPresets = "5%,10%,20,50"; },
     R"({"tp.off":null,"tp.to":null,"tp.pr":null})"},
    {R"({"tp":{"sh":["U2:3"]}})", [](BillingDraft &d) { d.tipShares = {{"U2", "cashier", 2}, {"U1", "owner", 1}, {"U3", "captain", 1}}; }, R"({"tp.sh":["U1:1","U2:2"]})"},
    {R"({"tp":{"sh":["U2:3"]}})", [](BillingDraft &d) { d.tipShares = {{"U1", "owner", 0}, {"U2", "cashier", 1}}; }, R"({"tp.sh":null})"},
    {R"({"tp":{"sh":["GONE:3"]}})", [](BillingDraft &d) { d.tipShares = {{"U2", "cashier", 2}}; }, R"({"tp.sh":["GONE:3","U2:2"]})"},
};

TEST(BillingDraft, ChangesOnlyWhatWasEditedAndTakesUsualValuesOut)
{
    for (const Edit &edit : edits) {
        const Restaurant restaurant = with(edit.stored);
        BillingDraft draft = BillingDraft::of(restaurant);
        // A form that nobody touched must write nothing, or saving it would overwrite settings
        // such as the odd logo value.
        EXPECT_EQ(writeJson(billingSettingsPatch(restaurant, draft)), "{}") << edit.stored;
        edit.edit(draft);
        EXPECT_EQ(writeJson(billingSettingsPatch(restaurant, draft)), edit.patch) << edit.stored;
    }
}

TEST(BillingDraft, EverythingChangedAtOnceComesBackAsItWas)
{
    // Designated initializers have to follow the order in which BillingDraft declares its fields.
    // The texts are already tidy, because the draft is compared with the one read back: " SR/ "
    // would return as SR/.
    const BillingDraft changed{.prefix = "SR/", .reset = InvoiceReset::Count, .resetAfter = "500", .fyStartMonth = 1, .dayStarts = 0, .calculateChange = false,
                               .rounding = Rounding::Up, .itemSummary = true, .onSave = OnSave::PrintKot, .whatsAppBill = true, .shareHeldCarts = true,
                               .feedbackQr = true, .notePresets = "A, B", .splitKotByStation = false, .tokenPrefix = "K", .splitTokenByStation = false,
                               .tokenCopies = 5, .billLines = {"email", "web", "taxid", "served", "cphone", "caddr"}, .kotLines = {"name"},
                               .kotFont = KotFont::Small, .billFont = KotFont::Large, .logoSize = KotFont::Large, .upiAccount = "upi1",
                               .homeTypes = {OrderType::DineIn}, .homeReadyRow = false, .tipsOn = false, .tipTo = TipTo::Server, .tipPresets = "5%, 20.50"};
    const JsonObject patch = billingSettingsPatch({}, changed);
    EXPECT_EQ(settingsPatchProblem(patch), std::nullopt);
    // This is exactly the limit for one patch, so one more changed setting in this draft would
    // make settingsPatchProblem refuse it.
    EXPECT_EQ(patch.size(), 50u);
    EXPECT_EQ(BillingDraft::of(Restaurant().withSettings(applySettingsPatch({}, patch))), changed);
}

TEST(BillingDraft, SaysWhenNumbersBeginAnew)
{
    EXPECT_EQ(invoicePreview("INV-"), "INV-001");
    // The 9999 shows up only in the hint for Count and the 4, as April, only in the one for
    // Yearly. The space before SR/ is trimmed.
    const auto hint = [](InvoiceReset reset) { return invoiceResetHint(reset, 9999, 4, " SR/"); };
    EXPECT_EQ(hint(InvoiceReset::Never), "Numbers keep counting up");
    EXPECT_EQ(hint(InvoiceReset::Yearly), "Back to SR/001 on 1 April");
    EXPECT_EQ(hint(InvoiceReset::Monthly), "Back to SR/001 on the 1st");
    EXPECT_EQ(hint(InvoiceReset::Daily), "Back to SR/001 when the business day starts");
    EXPECT_EQ(hint(InvoiceReset::Count), "Back to SR/001 after SR/9999");
    // 9 is the smallest count taken, and 100000000 is already too large. Text after the digits or
    // a fraction is refused as a whole, not cut down to 12 or 9.
    for (const char *text : {"8", "100000000", "", "12a", "9.5"})
        EXPECT_EQ(parseInvoiceResetAfter(text), std::nullopt) << text;
    EXPECT_EQ(parseInvoiceResetAfter(" 9 "), 9);
}

}
