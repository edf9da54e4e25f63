#include "features/orders/shared_carts.h"
#include <gtest/gtest.h>

namespace {

// "Box:20 -Today": a charge of 20 for the box, and an offer that was taken off.
JsonObject cartWith(const QString &rules)
{
    JsonArray on, off;
    for (const QString &rule : rules.split(u' ', Qt::SkipEmptyParts)) {
        const QString name = rule.section(u':', 0, 0);
        const bool isPoints = name == u"Points";
        if (rule.startsWith(u'-'))
            off.push_back(jsonText(rule.mid(1)));
        else
            on.push_back({isPoints ? "l" : "c", "f", rule.section(u':', 1).toInt(), jsonText(name), 0, jsonText(isPoints ? rule : name)});
    }
    return {{"id", "cart"}, {"i", jsonList(QList{BillLine{.id = "L1", .dishId = "tea", .name = "Tea"}})}, {"a", on}, {"ao", off}};
}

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
