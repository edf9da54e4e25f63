/*
 * Edits the billing settings as a draft and shows what the slips would look like with it. Most
 * fields live in m_draft, but the account of the QR code lives in m_upi, so the checks for unsaved
 * edits, the patch and the saving bring the two together. Each update passes the accounts to m_upi
 * and loads the logo if its key is another one. Preview, sample slip and test print are built from
 * the draft, so they show edits before these are stored. A save goes through maySave(), then
 * storePatch(), and stored() marks the UPI form as saved.
 */
#include "pages/settings/billing_settings_controller.h"
#include "core/clock.h"
#include "core/money/money.h"
#include "core/widgets/qml_type.h"
#include "features/data/live_records.h"
#include "features/printing/kot_routing.h"
#include "features/billing/upi.h"
#include "features/printing/logo_store.h"
#include "features/printing/printer_store.h"
#include "features/auth/session_controller.h"
#include "features/account/restaurant_profile.h"
#include "pages/dialogs/dialogs.h"
#include "pages/dialogs/page_print_host.h"
#include "pages/widgets/choices.h"
#include "pages/widgets/slip_view.h"
#include <QLocale>

namespace {

// The order of both resets() and resetHints(), so that a hint and its choice have the same index.
constexpr std::array everyReset{InvoiceReset::Never, InvoiceReset::Yearly, InvoiceReset::Monthly, InvoiceReset::Daily, InvoiceReset::Count};

QString shortMonth(int month)
{
    return QLocale::c().monthName(month, QLocale::ShortFormat);
}

}

void BillingSettingsController::start()
{
    // Edits in the UPI form change isUnsaved(), preview() and slip() here, so its signal is passed
    // on.
    connect(&m_upi, &UpiQrForm::changed, this, &BillingSettingsController::changed);
    connect(this, &RecordForm::complained, this, [this](const QString &field) {      // which may stand on another tab
        showToast(this, property("errors").toMap().value(field).toString(), ToastKind::Error);
    });
    follow(m_accounts, moneyAccountsProvider(providers(), m_restaurantId));
    follow(m_menu, menuProvider(providers(), m_restaurantId));
    follow(m_printers, printersProvider(providers(), m_restaurantId));
    followRestaurant();
    reopen();
    update();
}

void BillingSettingsController::fetch()
{
    follow(m_team, teamProvider(providers(), m_restaurantId));       // which loads it anew
    SettingsOf::fetch();
}

void BillingSettingsController::update()
{
    m_upi.setAccounts(*m_accounts);
    takeLogo();
    SettingsOf::update();
}

void BillingSettingsController::read()
{
    SettingsOf::read();
    m_upi.open(storedUpi());
}

void BillingSettingsController::takeLogo()
{
    const Restaurant *now = restaurant();
    // Without a restaurant or a logo the key is empty, which makes loadLogo() clear the picture.
    const QString key = now ? RestaurantProfile::of(*now).logoKey.value_or(QString()) : QString();
    // The exchange stores the new key and compares it with the old one, so an update with the same
    // key does not load the logo again.
    if (key != std::exchange(m_logoKey, key))
        launch(loadLogo(this, key));
}

Task<> BillingSettingsController::loadLogo(QPointer<BillingSettingsController> self, QString key)
{
    const auto logos = self->providers().get<LogoStore>();
    const QByteArray logo = key.isEmpty() ? QByteArray() : co_await logos->bytes(self->m_restaurantId, key);
    // Another key may have been set during the wait. If A was asked for and B is current now, the
    // bytes of A are dropped and cannot replace those of B.
    if (!self || self->m_logoKey != key)
        co_return;
    self->m_logo = logo;
    emit self->changed();
}

void BillingSettingsController::showLine(const QString &line, bool shown)
{
    // A reference, so that the change lands in the draft itself, in the lines of the slip that
    // shows.
    QSet<QString> &lines = m_showsKot ? m_draft.kotLines : m_draft.billLines;
    if (shown)
        lines.insert(line);
    else
        lines.remove(line);
    emit changed();
}

std::optional<QString> BillingSettingsController::storedUpi() const
{
    return RestaurantProfile::of(m_restaurant).upiAccount;
}

bool BillingSettingsController::isUnsaved() const
{
    // The chosen account is not kept in m_draft, so the base class alone would miss an edit of it.
    return SettingsOf::isUnsaved() || m_upi.isEdited(storedUpi());
}

JsonObject BillingSettingsController::changes() const
{
    BillingDraft typed = m_draft, opened = m_opened;
    // Both sides start from the stored account, so it makes no difference between the two patches
    // unless the UPI form was edited. Stored a1 and edited to a2, typed has a2 and opened a1; with
    // no account chosen, typed has none.
    typed.upiAccount = opened.upiAccount = storedUpi();
    if (m_upi.isEdited(storedUpi())) {
        const auto payInto = m_upi.payInto();
        typed.upiAccount = payInto ? std::optional(payInto->accountId) : std::nullopt;
    }
    return newIn(billingSettingsPatch(m_restaurant, typed), billingSettingsPatch(m_restaurant, opened));
}

BillingSample BillingSettingsController::sample(bool isKot) const
{
    const auto session = providers().get<SessionController>();
    const Restaurant *now = restaurant();
    // Unsaved changes are laid over the current restaurant, or over the form's own copy where
    // there is no current one.
    return {.restaurant = billingDraftRestaurant(now ? *now : m_restaurant, changes()), .menu = *m_menu, .by = session->actor().name,
            .now = providers().get<Clock>()->seconds(), .payInto = m_upi.payInto(), .isKot = isKot};
}

QVariantMap BillingSettingsController::preview() const
{
    // Without an account to pay into, both payInto and payLink are empty texts. The link is for a
    // made-up invoice, INV-001.
    const auto payInto = m_upi.payInto();
    return {{"name", m_restaurant.name},
            {"initials", m_restaurant.initials()},
            {"logoKey", m_logoKey},
            {"logoSize", int(ReceiptSettings::billLogoSize(m_restaurant))},
            {"bill", QStringList(m_draft.billLines.values())},
            {"kot", QStringList(m_draft.kotLines.values())},
            {"payInto", payInto ? payInto->upiId : QString()},
            {"payLink", payInto ? upiLink(payInto->upiId, m_restaurant.name, 100, "INV-001") : QString()}};
}

QVariantList BillingSettingsController::team() const
{
    const QHash<QString, int> stored = tipPoints(m_restaurant);
    QVariantList team;
    for (const TeamMember &member : *m_team) {
        const auto edited = std::ranges::find(m_draft.tipShares, member.id, &BillingDraft::TipShare::staffId);
        // Points in the draft come first, then the stored ones, then what is usual for the role. A
        // member with 5 stored and 8 in the draft shows 8.
        const int points = edited != m_draft.tipShares.end() ? edited->points : stored.value(member.id, BillingDraft::TipShare::usual(member.role));
        team << QVariantMap{{"id", member.id}, {"name", member.name}, {"role", member.role}, {"points", points}};
    }
    return team;
}

void BillingSettingsController::setTipPoints(const QString &staffId, int points)
{
    // Takes over the points of the whole team as they show now, with one member's replaced. After
    // one edit the draft therefore names everybody, also those who had only the usual points.
    std::vector<BillingDraft::TipShare> shares;
    for (const QVariant &entry : team()) {
        const QVariantMap member = entry.toMap();
        const QString id = member["id"].toString();
        shares.push_back({id, member["role"].toString(), id == staffId ? points : member["points"].toInt()});
    }
    m_draft.tipShares = std::move(shares);
    update();
}

QVariant BillingSettingsController::slip() const
{
    const auto kitchen = std::ranges::find(*m_printers, PrinterRole::Kot, &PrinterConfig::role);
    // The kitchen's printer counts only while the KOT shows and one exists; otherwise it is the
    // bill's. With no printer at all, the paper of a default PrinterConfig sets the width.
    const PrinterConfig *printer = m_showsKot && kitchen != m_printers->end() ? &*kitchen : billPrinter(*m_printers);
    // Holds its own copies of sample and logo, so the slip can be written later without this
    // controller.
    const auto write = [sample = sample(m_showsKot), logo = m_logo](EscPos &slip) { writeSample(slip, sample, logo); };
    return QVariant::fromValue(SlipContent{.paper = (printer ? *printer : PrinterConfig()).paper(), .write = write});
}

void BillingSettingsController::printSample(bool isKot)
{
    // Another press is ignored while a test print is under way.
    if (!m_printing)
        launch(print(this, isKot));
}

Task<> BillingSettingsController::print(QPointer<BillingSettingsController> self, bool isKot)
{
    const auto busy = during(self, &BillingSettingsController::m_printing);
    // The controller may be gone after the wait, so it is looked at again before the toast, which
    // shows only if printing succeeded.
    if (co_await printBillingSample(self->providers(), self->sample(isKot), pagePrintHost(self)) && self)
        showToast(self, isKot ? "Test KOT sent to the kitchen" : "Test bill sent to the printer", ToastKind::Success);
}

bool BillingSettingsController::maySave()
{
    if (!may("settings", "change billing settings"))
        return false;
    QString problem;
    // An incomplete UPI form stops the save only once the accounts are ready. The bill is brought
    // into view first, as the QR code belongs to it.
    if (m_upi.isIncomplete() && m_accounts.isReady()) {
        m_showsKot = false;
        problem = m_upi.complain();
    } else if (m_draft.homeTypes.empty() && !m_opened.homeTypes.empty()) {
        problem = "Choose the orders to show on Home.";
    } else {
        // A wrong field does not refuse here: the answer is true without asking the base class,
        // and check() carries the error under the field's name.
        return !check().isEmpty() || SettingsOf::maySave();
    }
    showToast(this, problem, ToastKind::Error);
    return false;
}

RecordForm::Errors BillingSettingsController::check() const
{
    return typedTipPresets(m_draft.tipPresets) ? Errors() : Errors{{"tipPresets", "Use amounts like 20 or percentages like 5%."}};
}

Task<> BillingSettingsController::storePatch(JsonObject patch)
{
    // Comes before the wait and has its counterpart in stored(), which calls markSaved().
    m_upi.beginSaving();
    co_await saveBillingSettings(providers(), m_restaurantId, patch, m_upi.payInto());
}

void BillingSettingsController::stored(const QVariant &patch)
{
    m_upi.markSaved();
    SettingsOf::stored(patch);
}

void BillingSettingsController::tellSaved()
{
    showToast(this, "Billing settings saved", ToastKind::Success);
}

QVariantList BillingSettingsController::resets() const
{
    return choices(everyReset, &invoiceResetLabel);
}

QVariantList BillingSettingsController::orderTypes() const
{
    return choices(allOrderTypes, &orderTypeLabel);
}

QVariantList BillingSettingsController::months() const
{
    QVariantList months;
    // Values run from 1 to 12, as fyStartMonth has them. The C locale gives English names whatever
    // the language of the device.
    for (int month = 1; month <= 12; ++month)
        months << QVariantMap{{"value", month}, {"text", QLocale::c().monthName(month)}};
    return months;
}

QVariantList BillingSettingsController::roundings() const
{
    return choices({Rounding::Off, Rounding::Nearest, Rounding::Up, Rounding::Down}, &roundingLabel);
}

QVariantList BillingSettingsController::onSaves() const
{
    QVariantList list;
    for (const OnSave choice : {OnSave::JustSave, OnSave::PrintBill, OnSave::PrintKot, OnSave::PrintBoth})
        list << QVariantMap{{"value", int(choice)}, {"text", onSaveLabel(choice)}, {"help", onSaveHelp(choice)}};
    return list;
}

QString BillingSettingsController::hintOf(InvoiceReset reset) const
{
    // While the typed number cannot be read, the hint falls back on the restaurant's stored one.
    const qint64 resetAfter = parseInvoiceResetAfter(m_draft.resetAfter).value_or(m_restaurant.invoiceResetAfter());
    return invoiceResetHint(reset, resetAfter, m_draft.fyStartMonth, m_draft.prefix);
}

QStringList BillingSettingsController::resetHints() const
{
    QStringList hints;
    for (const InvoiceReset reset : everyReset)
        hints << hintOf(reset);
    return hints;
}

QString BillingSettingsController::financialYear() const
{
    const int first = m_draft.fyStartMonth;
    // The year ends in the month before its first: 4 gives Apr – Mar. January needs its own case,
    // since 1 - 1 is no month, and gives Jan – Dec.
    return shortMonth(first) + " – " + shortMonth(first == 1 ? 12 : first - 1);
}

QString BillingSettingsController::roundingHint() const
{
    const QString symbol = currencySymbol(m_restaurant.currencyCode());
    const auto becomes = [&](const char *from, const char *to) { return symbol + from + " becomes " + symbol + to; };
    switch (m_draft.rounding) {
    case Rounding::Off: return "Bills keep their decimals: " + symbol + "248.60 stays " + symbol + "248.60.";
    // Two examples, because this rule goes both up and down; the other two need only one.
    case Rounding::Nearest: return becomes("248.60", "249") + ", " + becomes("248.40", "248") + '.';
    case Rounding::Up: return becomes("248.10", "249") + '.';
    case Rounding::Down: return becomes("248.90", "248") + '.';
    }
    return {};
}

TILLORA_QML_TYPE("Tillora.Pages", BillingSettingsController)
#include "moc_billing_settings_controller.cpp"
