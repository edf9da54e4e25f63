/*
 * Lists the ways an app can deliver an order and answers with a single text: the id of an app that
 * is set up, or "+" and the name of a suggested one. apps() writes that mark and choose() reads
 * it, so the two must change together.
 */
#include "pages/counter/dialogs/delivery_way_form.h"
#include "core/money/money.h"
#include "core/widgets/qml_type.h"
#include "features/billing/platform_setup.h"
#include "pages/counter/dialogs/counter_dialogs.h"
#include "pages/dialogs/dialogs.h"
#include "pages/widgets/brand.h"

Task<std::optional<QString>> askDeliveryWay(const QObject *page, Restaurant restaurant, QString platformId)
{
    co_return co_await askForm<QString>(page, "DeliveryWayDialog", new DeliveryWayForm(std::move(restaurant), std::move(platformId)));
}

QVariantList DeliveryWayForm::apps() const
{
    QVariantList list;
    const std::vector<DeliveryPlatform> platforms = platformsOf(m_restaurant);
    const QString symbol = currencySymbol(m_restaurant.currencyCode());
    // A hidden app still shows when it is the one on the bill, or the present choice would be
    // missing from the list.
    for (const DeliveryPlatform &app : platforms)
        if (!app.hidden || app.id == m_platformId)
            list << QVariantMap{{"value", app.id}, {"name", app.name}, {"detail", platformShortTerms(app, symbol)}, {"brand", brandColour(app.name)}, {"isNew", false}};
    for (const DeliveryPlatform &app : suggestedPlatforms(platforms))
        list << QVariantMap{{"value", '+' + app.name}, {"name", app.name}, {"brand", brandColour(app.name)}, {"isNew", true},
                            {"detail", m_restaurant.canManageSettings() ? "Set up once: commission and fees" : "Not set up yet"}};
    return list;
}

void DeliveryWayForm::choose(const QString &way)
{
    // Only an app that is yet to be set up needs the right to manage settings. Without it a
    // message shows and nothing is answered, so another way can still be chosen; mid(1) takes the
    // "+" off the name.
    if (way.startsWith('+') && !m_restaurant.canManageSettings())
        showToast(this, "Ask the owner to add " + way.mid(1) + QStringLiteral(" in More → Online orders"));
    else
        emit answered(way);
}

TILLORA_QML_TYPE("Tillora.Pages", DeliveryWayForm)
#include "moc_delivery_way_form.cpp"
