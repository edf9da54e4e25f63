/*
 * Edits the day and shift settings as a draft and turns it into a patch of changed keys.
 * DaySettingsDraft::of fills the draft from the stored settings, and changes() compares it with
 * them again. BillerForm edits one biller and reaches the list through m_settings: store() calls
 * put() and erase() calls take(), which alter that form's draft and not the restaurant. The
 * pointer has to be set before BillerForm starts, since it is used without a check.
 */
#include "pages/day/day_settings_form.h"
#include "core/widgets/qml_type.h"
#include "features/home/notice_permission.h"
#include <algorithm>

DaySettingsDraft DaySettingsDraft::of(const Restaurant &restaurant)
{
    const DaySettings now = DaySettings::of(restaurant);
    DaySettingsDraft draft;
    draft.openDay = now.openDay;
    draft.closeDay = now.closeDay;
    draft.reminds = now.remindAt.has_value();
    // With no stored reminder the draft keeps its own 23:00 (1380), so there is a time to show
    // when reminding is switched on.
    draft.remindAt = now.remindAt.value_or(draft.remindAt);
    draft.shiftsOn = now.shiftsOn;
    draft.billers = now.billers;
    return draft;
}

QVariantList DaySettingsForm::billers() const
{
    QVariantList all;
    for (const Biller &biller : m_draft.billers)
        all << QVariantMap{{"key", biller.key}, {"text", biller.name}, {"detail", biller.from && biller.to ? biller.hours() : QStringLiteral("Any time")}};
    return all;
}

void DaySettingsForm::put(const Biller &biller)
{
    // Removing the old entry first lets an edited biller move to the place of a new start time and
    // keeps one entry per key.
    m_draft.billers.removeIf([&](const Biller &other) { return other.key == biller.key; });
    // No start time sorts as 1440, past a day's last minute (1439), so such billers come last.
    // With starts 540 and 1020, a new 540 goes between them, because upper_bound places it after
    // its equals; it counts on the list already being in this order.
    const auto start = [](const Biller &biller) { return biller.from.value_or(24 * 60); };
    m_draft.billers.insert(std::ranges::upper_bound(m_draft.billers, start(biller), {}, start), biller);
    emit changed();
}

void DaySettingsForm::take(const QString &key)
{
    m_draft.billers.removeIf([&](const Biller &biller) { return biller.key == key; });
    emit changed();
}

// Each against what is stored under its own key: a reminder alone means that the day is closed, too.
JsonObject DaySettingsForm::changes() const
{
    const JsonObject &day = groupAt(m_restaurant.settings, "dy"), &shifts = groupAt(m_restaurant.settings, "sf");
    JsonObject patch;
    // A switch that stands as stored adds nothing to the patch; one turned off is patched with an
    // empty Json value, not 0.
    const auto turn = [&patch](const char *key, bool isStored, bool isOn) {
        if (isStored != isOn)
            patch[key] = isOn ? Json(1) : Json();
    };
    turn("dy.op", flagAt(day, "op"), m_draft.openDay);
    turn("dy.cl", flagAt(day, "cl"), m_draft.closeDay);
    turn("sf.on", flagAt(shifts, "on"), m_draft.shiftsOn);
    // With closing turned off there is no reminder even while reminds is still on, so a stored
    // 1380 is then cleared.
    const auto remindAt = m_draft.closeDay && m_draft.reminds ? std::optional<qint64>(m_draft.remindAt) : std::nullopt;
    if (remindAt != wholeAt(day, "rm"))
        patch["dy.rm"] = remindAt ? Json(*remindAt) : Json();

    // Each biller has a key of its own, so changing one of three patches one entry and leaves the
    // others as stored.
    const QList<Biller> before = DaySettings::of(m_restaurant).billers;
    const auto keyOf = [](const Biller &biller) { return "sf.b." + biller.key.toStdString(); };
    for (const Biller &biller : m_draft.billers)
        if (!before.contains(biller))
            patch[keyOf(biller)] = jsonText(biller.encode());
    for (const Biller &biller : before)
        if (std::ranges::find(m_draft.billers, biller.key, &Biller::key) == m_draft.billers.end())
            patch[keyOf(biller)] = Json();
    return patch;
}

bool DaySettingsForm::maySave()
{
    if (m_draft.shiftsOn && m_draft.billers.isEmpty()) {
        showToast(this, QStringLiteral("Add at least one biller to use shifts."), ToastKind::Error);
        return false;
    }
    return SettingsOf::maySave();
}

void DaySettingsForm::tellSaved()
{
    if (m_draft.closeDay && m_draft.reminds)
        launch(providers().get<NoticePermission>()->askIfNeeded());          // else nobody sees the reminder
    showToast(this, QStringLiteral("Day and shift settings saved"), ToastKind::Success);
}

void BillerForm::start()
{
    for (const Biller &biller : m_settings->all()) {
        if (biller.key != m_key)
            continue;
        BillerDraft draft;
        draft.name = biller.name;
        draft.from = biller.from.value_or(-1);
        draft.to = biller.to.value_or(-1);
        open(draft);
    }
}

RecordForm::Errors BillerForm::check() const
{
    const QString name = m_draft.name.simplified(), &pin = m_draft.pin;
    if (name.isEmpty() || name.size() > 40)
        return {{"name", "Enter a name (up to 40 letters)."}};
    for (const Biller &other : m_settings->all())
        if (other.key != m_key && other.name.compare(name, Qt::CaseInsensitive) == 0)
            return {{"name", "Another biller is called " + other.name + '.'}};
    if (m_key.isEmpty() || !pin.isEmpty()) {
        // Runs count in both directions: 4567 and 7654 are refused, 1357 is not. The length is
        // tested before pin.front() is read, which an empty string does not have.
        const bool isRun = QStringLiteral("0123456789").contains(pin) || QStringLiteral("9876543210").contains(pin);
        if (pin.size() < 4)
            return {{"pin", "The PIN needs 4 to 6 digits."}};
        if (isRun || pin.count(pin.front()) == pin.size())
            return {{"pin", "Pick a PIN that is not 1111 or 1234."}};
        if (m_draft.again != pin)
            return {{"again", "The two PINs differ."}};
    }
    if ((m_draft.from < 0) != (m_draft.to < 0))
        return {{"hours", "Set both times of the usual shift, or neither."}};
    return {};
}

Task<QVariant> BillerForm::store(BillerDraft draft)
{
    const QString name = draft.name.simplified();
    // This result serves a new biller; for a known key it is replaced by a copy of the present
    // entry, which keeps the key and, with no new PIN typed, the old PIN.
    Biller biller = Biller::create(m_restaurantId, name, draft.pin);
    for (const Biller &before : m_settings->all())
        if (before.key == m_key) {
            biller = before;
            biller.name = name;
            if (!draft.pin.isEmpty())
                biller.setPin(m_restaurantId, draft.pin);
        }
    biller.from = draft.from < 0 ? std::nullopt : std::optional(draft.from);
    biller.to = draft.to < 0 ? std::nullopt : std::optional(draft.to);
    // put() changes the list that the loop above walks, so it has to wait until the loop is over.
    m_settings->put(biller);
    co_return true;
}

Confirmation BillerForm::removal() const
{
    return {.title = "Remove " + m_draft.name + '?', .message = QStringLiteral("They can no longer start a shift. Their past shifts stay in the reports."), .confirmLabel = QStringLiteral("Remove")};
}

Task<> BillerForm::erase()
{
    m_settings->take(m_key);
    co_return;
}

TILLORA_QML_TYPE("Tillora.Pages", DaySettingsForm)
TILLORA_QML_TYPE("Tillora.Pages", BillerForm)
#include "moc_day_settings_form.cpp"
