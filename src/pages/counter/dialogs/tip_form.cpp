/*
 * Asks for the tip on an open bill, as a percentage or a fixed sum, and for the staff who get it.
 * What is typed stays text; the sum, the hint, the marked preset and the save label are worked out
 * from it anew on each read, through typed() and amount(). Whatever alters the text, the kind or
 * the staff has to end in changed(), since the dialog's bindings hear of it in no other way. Only
 * save() checks the input, and it either answers with a TipChoice or leaves an error to show.
 */
#include "pages/counter/dialogs/tip_form.h"
#include "pages/shell/user_interface.h"
#include "core/money/money.h"
#include "core/widgets/qml_type.h"
#include <cmath>

namespace {

// In paise, so ten million in whole currency units. Only a fixed tip is held against it; a
// percentage has its own bound of 100.
constexpr qint64 mostPaise = 1'000'000'000;
// The message in save() spells this number out, so the two change together.
constexpr size_t mostPeople = 20;

QString valueText(bool percent, double value)
{
    // The counterpart of typed(): text written here is read back there, a percentage as a plain
    // number and a fixed tip by way of paise.
    return percent ? numberText(value) : paiseText(qint64(value));
}

QString nameOf(const Actor &person)
{
    return person.name.isEmpty() ? QStringLiteral("Staff") : person.name;
}

}

Task<std::optional<TipChoice>> askTip(const QObject *page, Restaurant restaurant, TipQuestion question)
{
    co_return co_await askForm<TipChoice>(page, "TipDialog", new TipForm(std::move(restaurant), std::move(question)));
}

// The question's staff count only for a new tip; a tip already on the bill brings its own kind,
// value and staff.
TipForm::TipForm(Restaurant restaurant, TipQuestion question)
    : m_restaurant(std::move(restaurant)), m_question(std::move(question)), m_symbol(currencySymbol(m_restaurant.currencyCode())), m_staff(m_question.staff)
{
    if (!m_question.tip)
        return;
    m_percent = m_question.tip->percent;
    m_value = valueText(m_percent, m_question.tip->value);
    m_staff = m_question.tip->staff;
}

void TipForm::start()
{
    // The team can change while the dialog is open; passing its signal on makes people() be read
    // again.
    m_team = teamProvider(providers(), m_restaurant.id);
    connect(m_team.get(), &LiveBase::changed, this, &TipForm::changed);
}

std::optional<double> TipForm::typed() const
{
    // A fixed tip is parsed to paise, so 12.50 gives 1250, where a percentage keeps its number,
    // 12.5. Text that cannot be read gives nullopt, which is not the same as zero.
    if (!m_percent) {
        const auto paise = parsePaise(m_value);
        return paise ? std::optional(double(*paise)) : std::nullopt;
    }
    bool isNumber = false;
    const double number = m_value.trimmed().toDouble(&isNumber);
    return isNumber ? std::optional(number) : std::nullopt;
}

qint64 TipForm::amount() const
{
    const auto value = typed();
    // Unreadable text, zero and a negative value all come to 0, which hint() and saveLabel() take
    // as no amount to show.
    return value && *value > 0 ? CartTip{.percent = m_percent, .value = *value}.amountOn(m_question.total) : 0;
}

QVariantList TipForm::presets() const
{
    QVariantList list;
    const auto now = typed();
    for (const TipPreset &preset : tipPresets(m_restaurant)) {
        const qint64 paise = CartTip{.percent = preset.percent, .value = preset.value}.amountOn(m_question.total);
        const QString money = formatPaise(paise, m_symbol);
        // Compared by kind and value, not by which preset was tapped, so typing a preset's figure
        // by hand marks it too.
        list << QVariantMap{{"text", preset.percent ? numberText(preset.value) + "% · " + money : money}, {"chosen", now && preset.percent == m_percent && *now == preset.value}};
    }
    return list;
}

void TipForm::take(int preset)
{
    const TipPreset chosen = tipPresets(m_restaurant)[size_t(preset)];
    // Set directly and not through setPercent(), which would empty the field and signal an extra
    // time; setValue() then tells of both changes.
    m_percent = chosen.percent;
    setValue(valueText(chosen.percent, chosen.value));
}

void TipForm::setPercent(bool percent)
{
    // std::exchange stores the new kind and gives back the old, so a repeated choice leaves the
    // text alone. On a real switch the text goes, or 10 per cent would turn into a tip of 10.
    if (percent == std::exchange(m_percent, percent))
        return;
    setValue({});
}

void TipForm::setValue(const QString &text)
{
    m_value = text;
    m_error.clear();
    emit changed();
}

QString TipForm::hint() const
{
    return m_percent && amount() > 0 ? formatPaise(amount(), m_symbol) + " on a " + formatPaise(m_question.total, m_symbol) + " bill" : QString();
}

QVariantList TipForm::people() const
{
    QVariantList list;
    QStringList known;
    const auto add = [&](const Actor &person) {
        if (known.contains(person.id))
            return;
        known << person.id;
        const bool isChosen = std::ranges::find(m_staff, person.id, &Actor::id) != m_staff.end();
        list << QVariantMap{{"id", person.id}, {"name", nameOf(person)}, {"chosen", isChosen}};
    };
    // There is no team before start(). Members come first and the chosen after them, and the known
    // ids keep anyone from being listed twice.
    for (const TeamMember &member : m_team ? m_team->valueOr({}) : QList<TeamMember>())
        add({member.id, member.name});
    for (const Actor &person : m_staff)      // one may have left since
        add(person);
    return list;
}

void TipForm::pool()
{
    m_staff.clear();
    emit changed();
}

void TipForm::toggle(const QString &staffId)
{
    // erase_if counts what it removed: above 0 the person was chosen and is now off. At 0 they are
    // looked up in people() for their name and put last; an id not found there adds nobody.
    if (std::erase_if(m_staff, [&](const Actor &person) { return person.id == staffId; }) == 0)
        for (const QVariant &person : people())
            if (const QVariantMap values = person.toMap(); values["id"] == staffId)
                m_staff.push_back({staffId, values["name"].toString()});
    emit changed();
}

QString TipForm::shares() const
{
    if (m_staff.empty())
        return providers().get<UserInterface>()->wayIn(QStringLiteral("Shared out with the day's other pooled tips, by each person's points (More → Billing settings)."));
    if (m_staff.size() == 1)
        return "All of it goes to " + nameOf(m_staff.front()) + '.';
    const auto tip = billTip(amount(), m_staff);
    // Without a result from billTip() there are no sums to name, so only the headcount is told.
    if (!tip)
        return QStringLiteral("Split evenly among %1 people.").arg(m_staff.size());
    QStringList parts;
    for (const BillTip::Share &share : tip->split)
        parts << nameOf({share.id, share.name}) + ' ' + formatPaise(share.amount, m_symbol);
    return "Split evenly: " + parts.join(QStringLiteral(" · "));
}

QString TipForm::saveLabel() const
{
    const QString label = isNew() ? QStringLiteral("Add tip") : QStringLiteral("Save tip");
    return amount() > 0 ? label + QStringLiteral(" · ") + formatPaise(amount(), m_symbol) : label;
}

void TipForm::save()
{
    const auto value = typed();
    // The first check that fails gives the message. Their order matters: the later ones read
    // *value, which is there only once the first has passed.
    m_error = !value || *value <= 0 ? "Enter the tip."
            : m_percent && *value > 100 ? "A percentage is 100 at most."
            : !m_percent && *value > mostPaise ? "That tip is too large."
            : m_staff.size() > mostPeople ? "Split a tip among 20 people at most." : "";
    // A percentage is rounded to two decimals on its way out, 33.333 to 33.33, while a fixed value
    // goes as it was parsed.
    if (!m_error.isEmpty())
        emit changed();
    else
        emit answered(QVariant::fromValue(TipChoice{CartTip{.percent = m_percent, .value = m_percent ? std::round(*value * 100) / 100 : *value, .staff = m_staff}}));
}

TILLORA_QML_TYPE("Tillora.Pages", TipForm)
#include "moc_tip_form.cpp"
