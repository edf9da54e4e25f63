/*
 * Loads the gateway the server holds into a draft, checks and saves what is typed there, and
 * removes the connection again. start() launches load() for the owner, whose coroutine hands the
 * answer to show(), and a save that goes through store() comes back to show() by way of stored().
 * Adding an account and removing the gateway share m_busy, which also holds back saving. The
 * coroutines keep the form in a QPointer and test it after an await before they touch it again.
 */
#include "pages/payments/gateway_form.h"
#include "core/errors/errors.h"
#include "core/ids.h"
#include "core/widgets/qml_type.h"
#include "features/billing/pay_links.h"
#include "features/data/live_records.h"
#include "features/data/restaurant_data_repository.h"
#include "features/money/money_commands.h"
#include "features/orders/bill_texts.h"
#include "features/setup/restaurant_form.h"
#include "features/website/site_slug.h"

TILLORA_QML_TYPE("Tillora.Pages", GatewayForm)

namespace {

// Only "live" gives DEFAULT, and every other mode gives WEBSTAGING. show() falls back on it for a
// gateway saved without a name, and write() compares with it to tell a default from a typed name.
QString usualWebsiteName(const QString &mode)
{
    return mode == u"live" ? QStringLiteral("DEFAULT") : QStringLiteral("WEBSTAGING");
}

}

void GatewayForm::start()
{
    followRestaurant();
    follow(m_accounts, moneyAccountsProvider(providers(), m_restaurantId));
    follow(m_site, siteSlugProvider(providers(), m_restaurantId));
    if (restaurant() && restaurant()->isOwner())             // others see only what was paid
        load();
}

void GatewayForm::load()
{
    launch(read(this));
}

// The form is used untested up to the co_await and tested after it, since the page may close while
// the server answers.
Task<> GatewayForm::read(QPointer<GatewayForm> self)
{
    // Cleared first, so that the error of an earlier try does not stand there while a new one
    // runs.
    self->m_loadError.clear();
    const auto loading = during(self, &GatewayForm::m_loading);
    try {
        const GatewayState state = co_await loadGateway(self->providers(), self->m_restaurantId);
        if (!self)
            co_return;
        self->m_ready = state.ready;
        self->show(state.gateway);
    } catch (...) {
        // When loadGateway() throws, m_ready keeps its former value: after a first load that
        // failed it is still false, and maySave() refuses.
        if (self)
            self->m_loadError = messageOf(std::current_exception());
    }
}

void GatewayForm::show(std::optional<PayGateway> saved)
{
    m_saved = std::move(saved);
    // With nothing saved only m_saved changes, and the draft keeps what it holds, at first the
    // defaults of GatewayDraft.
    if (!m_saved)
        return;
    const QString mode = m_saved->live ? QStringLiteral("live") : QStringLiteral("test");
    // A provider that gatewayKind() does not find stays out of the draft, because kind()
    // dereferences that lookup without a test. The secret opens empty, which check() accepts as
    // long as keepsSecret() holds. A live gateway without a website name, for example, opens with
    // the mode "live" and the name DEFAULT.
    open({.kind = gatewayKind(m_saved->provider) ? m_saved->provider : m_draft.kind, .mode = mode, .keyId = m_saved->keyId, .secret = {},
          .websiteName = m_saved->websiteName.value_or(usualWebsiteName(mode)), .accountId = m_saved->accountId});
}

// Needs a draft whose kind gatewayKind() can find, as the result is dereferenced untested. The
// labels, kindName() and hasWebsiteName() all go through here.
const GatewayKind &GatewayForm::kind() const
{
    return *gatewayKind(m_draft.kind);
}

QString GatewayForm::savedTitle() const
{
    return m_saved ? gatewayName(m_saved->provider) + (m_saved->live ? " · Live" : " · Test") : QString();
}

// Parts that are not known are left out: with no account found and no check recorded, the line is
// just the key and the end of the secret.
QString GatewayForm::savedDetail() const
{
    if (!m_saved)
        return {};
    QStringList parts{m_saved->keyId, "secret ending …" + m_saved->lastFour};
    if (const MoneyAccount *account = m_accounts->find(m_saved->accountId))
        parts << "into " + account->name;
    if (m_saved->checkedAt)
        parts << "checked " + billDateTime(*m_saved->checkedAt);
    return parts.join(QStringLiteral(" · "));
}

QVariantList GatewayForm::kinds() const
{
    QVariantList kinds;
    for (const GatewayKind &kind : gatewayKinds())
        kinds << QVariantMap{{"value", kind.code}, {"text", kind.name}};
    return kinds;
}

// Any kind other than the two tested here gets the Razorpay text, so a new gateway needs its own
// branch. The same goes for keyHint().
QString GatewayForm::help() const
{
    if (m_draft.kind == u"paytm")
        return QStringLiteral("Paytm for Business dashboard → Developer Settings → API Keys. Use the Test API details for Test and the Production ones for Live.");
    if (m_draft.kind == u"cashfree")
        return QStringLiteral("Cashfree dashboard → Developers → API Keys. Switch the dashboard to Test (sandbox) or Production to match the mode below.");
    return QStringLiteral("Razorpay dashboard → Account & Settings → API Keys → Generate key. Test mode keys start with rzp_test_, live ones with rzp_live_.");
}

QString GatewayForm::keyHint() const
{
    const bool isLive = m_draft.mode == u"live";
    if (m_draft.kind == u"paytm")
        return QStringLiteral("Merchant ID");
    if (m_draft.kind == u"cashfree")
        return isLive ? QStringLiteral("App ID") : QStringLiteral("TEST10123456…");
    return isLive ? QStringLiteral("rzp_live_…") : QStringLiteral("rzp_test_…");
}

QString GatewayForm::secretHelp() const
{
    // keepsSecret() is true only when m_saved is set, so reading lastFour behind it is fine.
    return keepsSecret() ? "Secret saved (ending …" + m_saved->lastFour + "). It is never shown again." : QStringLiteral("Stored encrypted. Tillora never shows it again.");
}

QVariantList GatewayForm::accounts() const
{
    QList<MoneyAccount> offered = gatewayAccounts(accountList(*m_accounts));
    const MoneyAccount *chosen = m_accounts->find(m_draft.accountId);
    // The chosen account is added when gatewayAccounts() does not offer it, unless it is deleted.
    // Otherwise the draft would hold an id that has no entry in the list.
    if (chosen && !chosen->deleted && std::ranges::find(offered, chosen->id, &MoneyAccount::id) == offered.end())
        offered << *chosen;
    QVariantList choices;
    for (const MoneyAccount &account : offered)
        choices << QVariantMap{{"value", account.id}, {"text", account.name.isEmpty() ? account.id : account.name}, {"help", account.subtitle()}};
    return choices;
}

// Compares trimmed texts with case: for the kind name "Razorpay", an account "Razorpay " rules out
// adding another, but "razorpay" does not.
bool GatewayForm::canAddAccount() const
{
    return std::ranges::none_of(accounts(), [this](const QVariant &account) { return account.toMap()["text"].toString().trimmed() == kindName(); });
}

bool GatewayForm::paysOnSite() const { return restaurant() && OnlinePaySettings::of(*restaurant()).qr; }
bool GatewayForm::paysByBill() const { return restaurant() && OnlinePaySettings::of(*restaurant()).bq; }

// The website's name follows the mode until somebody has typed another one.
bool GatewayForm::write(const QString &field, const QVariant &value)
{
    // This has to run before the base class stores the value, because m_draft.mode must still be
    // the old mode. Going from "test" to "live" turns an empty name or WEBSTAGING into DEFAULT,
    // while a typed "MYSHOP" stays.
    if (const QString name = m_draft.websiteName.trimmed(); field == u"mode" && (name.isEmpty() || name == usualWebsiteName(m_draft.mode)))
        m_draft.websiteName = usualWebsiteName(value.toString());
    if (field == u"kind")
        for (const char *key : {"keyId", "secret"})          // they are called otherwise now
            complain(key);
    return FormOf::write(field, value);
}

// Collects all problems and does not stop at the first, each under the name of the draft's field
// that it belongs to.
RecordForm::Errors GatewayForm::check() const
{
    Errors errors;
    if (m_draft.keyId.trimmed().isEmpty())
        errors.emplaceBack("keyId", "Enter the " + keyLabel() + '.');
    // An empty secret passes only while the draft has the same provider as the saved gateway.
    // After a change of kind it must be typed.
    if (m_draft.secret.trimmed().isEmpty() && !keepsSecret())
        errors.emplaceBack("secret", "Enter the " + secretLabel().toLower() + '.');
    if (hasWebsiteName() && m_draft.websiteName.trimmed().isEmpty())
        errors.emplaceBack("websiteName", "Enter the website name.");
    if (m_draft.accountId.isEmpty())
        errors.emplaceBack("accountId", "Pick the account the payments go into.");
    return errors;
}

// The draft comes by value, so what is typed during the save changes neither the request nor the
// refusal's text.
Task<QVariant> GatewayForm::store(GatewayDraft draft)
{
    const QPointer<GatewayForm> self(this);
    QString refusal;
    try {
        const auto saved = co_await saveGateway(providers(), m_restaurantId,
                                                {.provider = draft.kind, .keyId = draft.keyId, .secret = draft.secret, .websiteName = draft.websiteName,
                                                 .accountId = draft.accountId, .live = draft.mode == u"live"});
        co_return QVariant::fromValue(saved);
    } catch (const ApiException &problem) {
        // Only refused keys are dealt with here, as a complaint at the secret. Every other problem
        // is thrown on to the caller.
        if (problem.code != u"gateway-keys")
            throw;
        refusal = gatewayName(draft.kind) + " did not accept these keys. " + problem.message;
    }
    if (self) {
        self->complain("secret", refusal);
        emit self->complained("secret");
    }
    // An invalid QVariant stands for refused keys, where a save that went through returns the
    // gateway.
    co_return {};
}

// The type read here has to match the one that store() wraps, or value() yields an empty optional
// and show() clears m_saved.
void GatewayForm::stored(const QVariant &saved)
{
    show(saved.value<std::optional<PayGateway>>());
    showToast(this, gatewayName(m_saved ? m_saved->provider : m_draft.kind) + " keys checked and saved", ToastKind::Success);
}

void GatewayForm::addAccount()
{
    if (!m_busy)
        launch(add(this));
}

Task<> GatewayForm::add(QPointer<GatewayForm> self)
{
    const auto busy = during(self, &GatewayForm::m_busy);
    const auto data = self->providers().get<RestaurantDataRepository>();
    // The id and the repository are taken out of the form before the first await, so the sync
    // below still runs if the page has closed by then.
    const QString restaurantId = self->m_restaurantId;
    const MoneyAccount account{.id = ShortIds::create(), .name = self->kindName()};
    co_await data->change(restaurantId, saveAccount, account, 0);
    if (self)
        self->set("accountId", account.id);
    // A sync that fails is passed over: the account is already saved by the change above and
    // chosen in the draft.
    try {
        co_await data->sync(restaurantId);                   // the server has to know it before the gateway pays into it
    } catch (const AppException &) {
    }
}

void GatewayForm::disconnectGateway()
{
    if (!m_busy && m_saved)
        launch(disconnect(this));
}

Task<> GatewayForm::disconnect(QPointer<GatewayForm> self)
{
    const QString name = gatewayName(self->m_saved->provider), restaurantId = self->m_restaurantId;
    // The form is not marked busy while the question is open, so another action may have begun
    // meanwhile. That is why m_busy is tested again after the answer.
    if (!co_await askToConfirm(self, {.title = "Remove " + name + '?',
                                      .message = QStringLiteral("Guests can no longer pay online. Payments already made stay in your gateway account and on the bills."),
                                      .confirmLabel = QStringLiteral("Remove"), .danger = true}) || !self || self->m_busy)
        co_return;
    const auto busy = during(self, &GatewayForm::m_busy);
    Providers &providers = self->providers();
    // Read before the gateway is removed, since the form may be gone afterwards. If either way of
    // paying is on, both settings are cleared.
    const bool isOffered = self->paysOnSite() || self->paysByBill();
    co_await removeGateway(providers, restaurantId);
    if (isOffered)
        co_await saveRestaurantSettings(providers, restaurantId, {{"op.qr", nullptr}, {"op.bq", nullptr}});
    if (!self)
        co_return;
    // With m_saved empty, keepsSecret() is false, so connecting again needs the secret typed anew.
    // The key, mode and account stay in the draft.
    self->m_saved.reset();
    self->m_draft.secret.clear();
    self->m_opened = self->m_draft;
    showToast(self, QStringLiteral("Online payments removed"), ToastKind::Success);
}

// The name is put together from the argument: "qr" becomes the setting "op.qr". On stores 1 and
// off an empty Json, without waiting for the form to be saved.
void GatewayForm::letPay(const QString &where, bool on)
{
    launch(saveRestaurantSettings(providers(), m_restaurantId, {{"op." + where.toStdString(), on ? Json(1) : Json()}}));
}

#include "moc_gateway_form.cpp"
