/*
 * Serves the page of one product, with what it needs already put into words for QML. start()
 * reports the visit, and the answer may bring a comeback, an amount off that runs out and is
 * counted down by the second. update() copies the product from the catalogue and ends in
 * setQuantity(), which keeps the quantity in range, runs or stops the countdown and emits
 * changed(). So a change of product, comeback or quantity goes through the same place.
 */
#include "pages/shop/product_controller.h"
#include "core/widgets/qml_type.h"
#include "pages/dialogs/support.h"

TILLORA_QML_TYPE("Tillora.Pages", ProductController)

using namespace std::chrono_literals;

ProductController::ProductController(QObject *parent) : ShopPageController(parent)
{
    m_added.setSingleShot(true);
    // wasAdded() is nothing but this timer being active, so its end has to emit changed() for QML
    // to read the flag again.
    connect(&m_added, &QTimer::timeout, this, &RestaurantPage::changed);
    connect(&m_second, &QTimer::timeout, this, [this] {
        // update() stops this timer through setQuantity() and has the price off read again;
        // ticked() alone refreshes just the time left.
        if (!liveComeback())
            update();                        // it has just ended
        emit ticked();
    });
}

void ProductController::start()
{
    ShopPageController::start();
    launch(visit(this));
}

// Nobody misses what an unheard visit would have brought.
Task<> ProductController::visit(QPointer<ProductController> self)
{
    const auto repository = self->providers().get<ShopRepository>();
    ShopVisit visit;
    try {
        visit = co_await repository->view(self->m_productId);
    } catch (const AppException &) {
        co_return;
    } catch (const JsonProblem &) {
        co_return;
    }
    if (!self || !visit.comeback)
        co_return;
    // Stored before update(), which then finds it live and starts the countdown.
    self->m_comeback = visit.comeback;
    self->update();
    // One that isn't fresh is shown, but neither announced nor a reason to fetch the shop again.
    if (!visit.fresh)
        co_return;
    emit self->offered();
    self->launch(self->m_shop->refresh());
}

void ProductController::update()
{
    // A product that has left the catalogue keeps its last copy, so the page doesn't go blank.
    if (const ShopProduct *now = catalogue().product(m_productId))
        m_product = *now;
    // The new copy may allow fewer than are chosen, so the old quantity is put through the limits
    // again.
    setQuantity(m_quantity);
}

void ProductController::setQuantity(int quantity)
{
    // With most() at 3, a 5 becomes 3. With most() at 0 the inner max makes the upper limit 1, as
    // std::clamp needs one that isn't below the lower.
    m_quantity = std::clamp(quantity, 1, std::max(1, most()));
    // A running timer is left alone: start() would begin its second again, and quick taps on the
    // quantity would hold the countdown up.
    if (!liveComeback())
        m_second.stop();
    else if (!m_second.isActive())
        m_second.start(1s);
    emit changed();
}

QVariant ProductController::product() const
{
    // An mrp of 1000 and a price of 667 save 333, and 33300 / 1000 is rounded down to "33% off".
    // Without a saving, the division isn't reached.
    const qint64 saving = m_product.mrp - m_product.price;
    return QVariantMap{{"kind", productKindCode(m_product.kind)}, {"kindName", productKindName(m_product.kind)}, {"title", m_product.title}, {"subtitle", m_product.subtitle.value_or(QString())},
            {"price", shopRupees(m_product.price)}, {"before", saving > 0 ? shopRupees(m_product.mrp) : QString()},
            {"off", saving > 0 ? QStringLiteral("%1% off").arg(saving * 100 / m_product.mrp) : QString()},
            {"saving", saving > 0 ? "You save " + shopRupees(saving) + QStringLiteral(" · inclusive of all taxes") : QStringLiteral("Inclusive of all taxes")}, {"saves", saving > 0},
            {"badge", m_product.badge.value_or(QString())}, {"trending", m_product.trending && m_product.inStock}, {"inStock", m_product.inStock},
            {"stock", !m_product.inStock ? QStringLiteral("Out of stock") : m_product.isLow() ? QStringLiteral("Only %1 left").arg(*m_product.stock) : QString()},
            {"buyers", m_product.buyers > 0 ? QStringLiteral("Bought by %1 restaurants").arg(m_product.buyers) : QString()}, {"single", m_product.kind == ProductKind::Combo},
            {"percent", m_product.off > 0 ? QStringLiteral("%1% OFF").arg(m_product.off) : QString()}};
}

QStringList ProductController::pictures() const
{
    QStringList shown;
    for (const QString &url : m_product.imageUrls)
        shown << picture(url);
    return shown;
}

std::optional<ShopComeback> ProductController::liveComeback() const
{
    // The comeback that this visit brought goes before the one in the catalogue. Either is dropped
    // once it is no longer live.
    const auto known = m_comeback ? m_comeback : catalogue().comebackFor(m_productId, now());
    return known && known->isLive(now()) ? known : std::nullopt;
}

QString ProductController::comeback() const
{
    const auto live = liveComeback();
    return live ? shopRupees(live->amount) : QString();
}

QString ProductController::comebackLeft() const
{
    const auto live = liveComeback();
    // Times are in milliseconds. 86348 seconds left are 23 hours, 59 minutes and 8 seconds, so
    // "23:59:08"; hours aren't wrapped at 24.
    const qint64 seconds = live ? (live->expiresAt - now()) / 1000 : 0;
    return QStringLiteral("%1:%2:%3").arg(seconds / 3600, 2, 10, QLatin1Char('0')).arg(seconds / 60 % 60, 2, 10, QLatin1Char('0')).arg(seconds % 60, 2, 10, QLatin1Char('0'));
}

QVariantList ProductController::offers() const
{
    QVariantList shown;
    for (const ShopOffer &offer : catalogue().liveOffers(now())) {
        if (!offer.isFor(m_productId))
            continue;
        QStringList detail{offer.title, endsText(offer.endsAt, now())};
        // Empty parts go first, or the join would leave a dot with nothing beside it.
        detail.removeAll(QString());
        shown << QVariantMap{{"text", offerText(offer) + " at checkout" + (offer.minOrder > 0 ? " on " + shopRupees(offer.minOrder) + " or more" : QString())},
                             {"detail", detail.join(QStringLiteral(" · "))}, {"welcome", offer.welcome}};
    }
    return shown;
}

QVariantList ProductController::blocks() const
{
    QVariantList shown;
    for (const DescriptionBlock &block : descriptionBlocks(m_product.description))
        shown << QVariantMap{{"bullet", block.bullet}, {"text", block.text}};
    return shown;
}

QVariantList ProductController::specs() const
{
    QVariantList shown;
    for (const auto &[name, value] : m_product.specs)
        shown << QVariantMap{{"text", name}, {"value", value}};
    return shown;
}

void ProductController::add()
{
    // Another tap within the 1.6 seconds starts the time anew.
    m_added.start(1600ms);
    m_cart->add(m_product, m_quantity);
}

void ProductController::buy()
{
    if (m_cart->goods().of(m_productId) == 0)
        m_cart->add(m_product, m_quantity);
    emit cartWanted();
}

void ProductController::ask()
{
    showSupport(providers(), QStringLiteral("Shop"));
}

#include "moc_product_controller.cpp"
