/*
 * Checks how a bill that was changed in two places at once is merged. Each merge compares three
 * versions: what both sides started from, what others made of it and what was done here. The merge
 * functions take the others' version first, while the tables of cases begin with the common start,
 * so mind the order when adding a case. Small helpers turn short texts into carts and back to keep
 * each case on one line.
 */
#include "features/orders/shared_carts.h"
#include <gtest/gtest.h>

namespace {

// "Box:20 -Today": a charge of 20 for the box, and an offer that was taken off.
JsonObject cartWith(const QString &rules)
{
    JsonArray on, off;
    for (const QString &rule : rules.split(u' ', Qt::SkipEmptyParts)) {
        const QString name = rule.section(u':', 0, 0);
        // Points are written with another code, and their last field is the whole rule, so
        // "Points:50" and "Points:80" differ there. For other rules it is the name alone, so
        // "Delivery:30" and "Delivery:50" are one charge with two amounts.
        const bool isPoints = name == u"Points";
        if (rule.startsWith(u'-'))
            off.push_back(jsonText(rule.mid(1)));
        else
            on.push_back({isPoints ? "l" : "c", "f", rule.section(u':', 1).toInt(), jsonText(name), 0, jsonText(isPoints ? rule : name)});
    }
    return {{"id", "cart"}, {"i", jsonList(QList{BillLine{.id = "L1", .dishId = "tea", .name = "Tea"}})}, {"a", on}, {"ao", off}};
}

// Writes rules that are on before those taken off, each in the cart's order, so the expected texts
// check the order too.
std::string rulesOn(const JsonObject &cart)
{
    QStringList rules;
    for (const BillAdjust &adjust : BillAdjust::listFrom(elementsOf(cart.if_contains("a"))))
        rules << adjust.name + ':' + QString::number(adjust.value);
    for (const Json &rule : elementsOf(cart.if_contains("ao")))
        rules << '-' + anyText(&rule);
    return rules.join(u' ').toStdString();
}

}

TEST(SharedCarts, OffersAndChargesAreSettledOneByOne)
{
    // A removal on either side wins over a charge the other merely kept or changed: 30 raised to
    // 50 here stays off if others took it off. If it was off at the start and only this side put
    // it on, it comes back. Points set on both sides end up once, with the amount from here.
    const struct {
        const char *was, *others, *here, *merged;
    } cases[] = {
        {"Today:10 Delivery:30", "Today:10 -Delivery", "Delivery:30 Today:10", "Today:10 -Delivery"},
        {"Delivery:30", "-Delivery", "Delivery:50", "-Delivery"},
        {"Delivery:30", "-Delivery", "Delivery:30 Team:20", "Team:20 -Delivery"},
        {"Delivery:30", "Delivery:30 Team:20", "-Delivery", "Team:20 -Delivery"},
        {"-Delivery", "-Delivery Team:20", "Delivery:30", "Team:20 Delivery:30"},
        {"", "Points:50", "Points:80", "Points:80"},
    };
    for (const auto &[was, others, here, merged] : cases)
        EXPECT_EQ(rulesOn(mergedCart(cartWith(others), cartWith(was), cartWith(here)).cart), merged) << was << " / " << others << " / " << here;
}

TEST(SharedCarts, NotesAndWhereItGoesAddUp)
{
    // "tea" and "hint" are shorthand for the quantity, 2 if not given, and the note of the one
    // line. They are erased afterwards, as they are not fields of a cart.
    const auto cart = [](const char *json) {
        JsonObject cart = parseJsonObject(json);
        BillLine tea{.id = "L1", .dishId = "tea", .name = "Tea", .qty = double(wholeAt(cart, "tea").value_or(2))};
        tea.note = textAt(cart, "hint");
        cart["i"] = jsonList(QList{tea});
        for (const char *key : {"tea", "hint"})
            cart.stable_erase(key);
        return cart;
    };
    // Notes added on both sides are joined, the others' first; if only one side changed a note,
    // that one stands. An address typed here for Asha is dropped when others have given the bill
    // to Xena.
    const struct {
        const char *was, *others, *here, *merged;
    } cases[] = {
        {"{}", R"({"n":"Nuts"})", R"({"n":"No onion"})", R"({"n":"Nuts · No onion"})"},
        {R"({"n":"Nuts"})", R"({"n":"No nuts"})", R"({"n":"Nuts","tea":3})", R"({"n":"No nuts","tea":3})"},
        {"{}", R"({"hint":"no sugar"})", R"({"tea":3})", R"({"hint":"no sugar","tea":3})"},
        {"{}", R"({"hint":"no sugar"})", R"({"hint":"hot"})", R"({"hint":"no sugar · hot"})"},
        {R"({"dd":{"py":"c"}})", R"({"dd":{"py":"c","r":["R","Ravi"]}})", R"({"dd":{"py":"c","ad":"New street"}})", R"({"dd":{"py":"c","r":["R","Ravi"],"ad":"New street"}})"},
        {R"({"dd":{"py":"c"}})", "{}", R"({"dd":{"py":"c","ad":"New street"}})", "{}"},                            // it is fetched after all
        {R"({"cu":["a","Asha"],"dd":{"py":"c"}})", R"({"cu":["x","Xena"],"dd":{"py":"c","ad":"Xena's"}})", R"({"cu":["a","Asha"],"dd":{"py":"c","ad":"Asha's"}})",
         R"({"cu":["x","Xena"],"dd":{"py":"c","ad":"Xena's"}})"},
    };
    for (const auto &[was, others, here, merged] : cases) {
        JsonObject now = mergedCart(cart(others), cart(was), cart(here)).cart;
        // The merge adds this key, which the expected carts don't have.
        now.stable_erase("ln");
        EXPECT_EQ(now, cart(merged)) << writeJson(now);
    }
}

// The bar's display was cut off while the kitchen worked on the same bill, to which somebody has added a soup.
TEST(SharedCarts, EachFinishesTheirOwnDishes)
{
    const auto stages = [](const char *json) { return parseJsonObject(json); };
    EXPECT_EQ(mergedStages(stages(R"({"at":5,"k":["soup"],"ks":{"tea":1,"cake":3}})"), stages(R"({"at":5,"ks":{"cake":3}})"), stages(R"({"at":5,"ks":{"cake":3,"beer":1}})")),
              stages(R"({"at":5,"k":["soup"],"ks":{"tea":1,"cake":3,"beer":1}})"));
    // Nothing from the others doesn't undo a step taken here: tea went from 1 to 2 and stays at 2.
    EXPECT_EQ(mergedStages({}, stages(R"({"ks":{"tea":1}})"), stages(R"({"ks":{"tea":2}})")), stages(R"({"ks":{"tea":2}})"));
}
