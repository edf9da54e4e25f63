#pragma once
// Where "More" leads on a phone or tablet: the screens that this build has, and that the person may open.
#include "features/account/account.h"
#include "features/security/pin_policy.h"
#include <QVariant>

class UserInterface;

struct MoreGroup {
    QString title;                           // none: the areas that are needed most
    QVariantList rows;                       // {text, detail, icon, page}
    bool operator==(const MoreGroup &) const = default;
};
// Who has paid orders of the shop finds them also where the shop doesn't show.
std::vector<MoreGroup> moreGroupsFor(const Restaurant &restaurant, int ownedRestaurants, bool hasShopOrders, const UserInterface &screens);
QStringList pagesOpenTo(const Restaurant &restaurant);       // by the person's rights, and the counter's
std::optional<PinAction> guardOf(const QString &page);
