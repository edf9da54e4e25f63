#include "pages/settings/billing_settings_controller.h"
#include "core/clock.h"
#include "core/money/money.h"
#include "core/widgets/qml_type.h"
#include "features/printing/kot_routing.h"
#include "features/printing/logo_store.h"
#include "features/printing/printer_store.h"
#include "features/auth/session_controller.h"
#include "features/account/restaurant_profile.h"
#include "pages/dialogs/dialogs.h"
#include "pages/dialogs/page_print_host.h"
#include "pages/widgets/slip_view.h"
#include <QLocale>

namespace {

template <class Choice>
QVariantList choices(std::initializer_list<Choice> all, QString (*label)(Choice))
{
    QVariantList list;
    for (const Choice choice : all)
        list << QVariantMap{{"value", int(choice)}, {"text", label(choice)}};
    return list;
}

QString shortMonth(int month)
{
    return QLocale::c().monthName(month, QLocale::ShortFormat);
}

}

void BillingSettingsController::start()
{
    m_accounts = moneyAccountsProvider(providers(), m_restaurantId);
    m_menu = menuProvider(providers(), m_restaurantId);
    m_printers = printersProvider(providers(), m_restaurantId);   // the preview is as wide as their paper
    const auto takeAccounts = [this] { m_upi.setAccounts(m_accounts->valueOr({})); };
    connect(&m_upi, &UpiQrForm::changed, this, &BillingSettingsController::changed);
    connect(m_accounts.get(), &LiveBase::changed, this, takeAccounts);
    connect(m_menu.get(), &LiveBase::changed, this, &BillingSettingsController::changed);
    connect(m_printers.get(), &LiveBase::changed, this, &BillingSettingsController::changed);
    connect(providers().get<SessionController>().get(), &SessionController::changed, this, &BillingSettingsController::takeLogo);
    takeAccounts();
    reopen();
    takeLogo();
}

void BillingSettingsController::reopen()
{
    const Restaurant *now = restaurant();
    if (!now || m_saving || m_draft != m_opened || m_upi.isEdited(RestaurantProfile::of(m_stored).upiAccount))
        return;
    m_stored = *now;
    m_draft = m_opened = BillingDraft::of(m_stored);
    m_upi.open(m_draft.upiAccount);
}

void BillingSettingsController::takeLogo()
{
    const Restaurant *now = restaurant();
    const QString key = now ? RestaurantProfile::of(*now).logoKey.value_or(QString()) : QString();
    if (key != std::exchange(m_logoKey, key))
        launch(loadLogo(this, key));
    emit changed();
}

Task<> BillingSettingsController::loadLogo(QPointer<BillingSettingsController> self, QString key)
{
    const auto logos = self->providers().get<LogoStore>();
    const QByteArray logo = key.isEmpty() ? QByteArray() : co_await logos->bytes(self->m_restaurantId, key);
    if (!self || self->m_logoKey != key)
        co_return;
    self->m_logo = logo;
    emit self->changed();
}

void BillingSettingsController::set(const QString &name, const QVariant &value)
{
    const QMetaObject &fields = BillingDraft::staticMetaObject;
    if (!fields.property(fields.indexOfProperty(qPrintable(name))).writeOnGadget(&m_draft, value))
        qWarning("No billing setting %s takes this value", qPrintable(name));
    emit changed();
}

void BillingSettingsController::showLine(const QString &line, bool shown)
{
    QSet<QString> &lines = m_showsKot ? m_draft.kotLines : m_draft.billLines;
    if (shown)
        lines.insert(line);
    else
        lines.remove(line);
    emit changed();
}

JsonObject BillingSettingsController::patchOf(const Restaurant &restaurant) const
{
    BillingDraft draft = m_draft;
    const auto payInto = m_upi.payInto();
    draft.upiAccount = payInto ? std::optional(payInto->accountId) : std::nullopt;
    return billingSettingsPatch(restaurant, draft);
}

BillingSample BillingSettingsController::sample() const
{
    const auto session = providers().get<SessionController>();
    const Restaurant *now = restaurant();
    const Restaurant &current = now ? *now : m_stored;
    return {.restaurant = billingDraftRestaurant(current, patchOf(current)), .menu = m_menu->valueOr(Menu::empty()), .by = session->actor().name,
            .now = providers().get<Clock>()->seconds(), .payInto = m_upi.payInto(), .isKot = m_showsKot};
}

QVariant BillingSettingsController::slip() const
{
    if (!m_menu)
        return {};
    const Printers printers = m_printers->valueOr({});
    const auto kitchen = std::ranges::find(printers, PrinterRole::Kot, &PrinterConfig::role);
    const PrinterConfig *printer = m_showsKot && kitchen != printers.end() ? &*kitchen : billPrinter(printers);
    const auto write = [sample = sample(), logo = m_logo](EscPos &slip) { writeSample(slip, sample, logo); };
    return QVariant::fromValue(SlipContent{.paper = (printer ? *printer : PrinterConfig()).paper(), .write = write});
}

void BillingSettingsController::testPrint()
{
    if (!m_printing)
        launch(print(this));
}

Task<> BillingSettingsController::print(QPointer<BillingSettingsController> self)
{
    const auto busy = during(self, &BillingSettingsController::m_printing);
    const bool isKot = self->m_showsKot;
    if (co_await printBillingSample(self->providers(), self->sample(), pagePrintHost(self)) && self)
        showToast(self, isKot ? "Test KOT sent to the kitchen" : "Test bill sent to the printer", ToastKind::Success);
}

void BillingSettingsController::save()
{
    if (m_saving || !may("change billing settings"))
        return;
    if (m_upi.isIncomplete()) {
        m_showsKot = false;
        return showToast(this, m_upi.complain(), ToastKind::Error);
    }
    const JsonObject patch = patchOf(m_stored);
    if (patch.empty())
        return showToast(this, "Billing settings saved", ToastKind::Success);
    launch(store(this, patch));
}

Task<> BillingSettingsController::store(QPointer<BillingSettingsController> self, JsonObject patch)
{
    const auto busy = during(self, &BillingSettingsController::m_saving);
    const BillingDraft saved = self->m_draft;
    co_await saveBillingSettings(self->providers(), self->m_restaurantId, patch, self->m_upi.payInto());
    if (!self)
        co_return;
    self->m_stored = billingDraftRestaurant(self->m_stored, patch);
    self->m_opened = saved;
    showToast(self, "Billing settings saved", ToastKind::Success);
}

QVariantList BillingSettingsController::resets() const
{
    return choices({InvoiceReset::Never, InvoiceReset::Yearly, InvoiceReset::Monthly, InvoiceReset::Daily, InvoiceReset::Count}, &invoiceResetLabel);
}

QVariantList BillingSettingsController::months() const
{
    QVariantList months;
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

QString BillingSettingsController::resetHint() const
{
    const qint64 resetAfter = parseInvoiceResetAfter(m_draft.resetAfter).value_or(m_stored.invoiceResetAfter());
    return invoiceResetHint(m_draft.reset, resetAfter, m_draft.fyStartMonth, m_draft.prefix);
}

QString BillingSettingsController::financialYear() const
{
    const int first = m_draft.fyStartMonth;
    return shortMonth(first) + " – " + shortMonth(first == 1 ? 12 : first - 1);
}

QString BillingSettingsController::roundingHint() const
{
    const QString symbol = currencySymbol(m_stored.currencyCode());
    const auto becomes = [&](const char *from, const char *to) { return symbol + from + " becomes " + symbol + to; };
    switch (m_draft.rounding) {
    case Rounding::Off: return "Bills keep their decimals: " + symbol + "248.60 stays " + symbol + "248.60.";
    case Rounding::Nearest: return becomes("248.60", "249") + ", " + becomes("248.40", "248") + '.';
    case Rounding::Up: return becomes("248.10", "249") + '.';
    case Rounding::Down: return becomes("248.90", "248") + '.';
    }
    return {};
}

TILLORA_QML_TYPE("Tillora.Pages", BillingSettingsController)
#include "moc_billing_settings_controller.cpp"
