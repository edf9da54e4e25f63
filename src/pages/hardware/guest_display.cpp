/*
 * Turns each message of the till into one state, from which the texts for guests are worked out
 * when they are read. show() replaces that state as a whole, rebuilds the rows, finds the line to
 * point at and then emits changed() once. The sums and the amounts of the rows go through money(),
 * so they carry the symbol of the current message.
 */
#include "pages/hardware/guest_display.h"
#include "core/money/money.h"
#include "core/widgets/qml_type.h"

void GuestDisplay::show(const QByteArray &message)
{
    const auto json = parseJson({message.data(), size_t(message.size())});
    // Whatever is not a JSON object is thrown as a JsonProblem too, so it leaves by the same early
    // return as a malformed one.
    const auto state = unlessMalformed([&] { return json && json->is_object() ? DisplayState::fromJson(json->get_object()) : throw JsonProblem("no message"); });
    if (!state)
        return;
    // The new state must be in place before the rows are built, as money() reads its symbol. The
    // old lines are kept for the comparison below.
    const QList<DisplayLine> before = std::exchange(m_state, *state).lines;
    std::vector<GuestLine> lines;
    // The key is the position, starting at "0", so two equal lines still have different keys.
    for (const DisplayLine &line : m_state.lines)
        lines.push_back({QString::number(lines.size()), line.quantity, line.name, line.detail.value_or(QString()), money(line.amount)});
    m_lines.show(std::move(lines));
    // The sizes are signed, so an empty list gives -1 and the loop is skipped.
    auto last = m_state.lines.size() - 1, old = before.size() - 1;
    // Drops the equal tail of both lists; what is left at the end of the new one was added or
    // changed last. From A, B, C to A, X, C the C matches, X and B differ, and the line is 1.
    while (last >= 0 && old >= 0 && m_state.lines[last] == before[old])
        --last, --old;
    // Nothing is left when the message repeats or only lines at the top went away. The mark then
    // stays, but within the list: -1 once it is empty.
    m_latest = last >= 0 ? int(last) : std::min(m_latest, int(m_state.lines.size()) - 1);
    emit changed();
}

QString GuestDisplay::money(qint64 paise) const
{
    return formatPaise(paise, m_state.symbol);
}

QString GuestDisplay::items() const
{
    return QString::number(m_state.lines.size()) + (m_state.lines.size() == 1 ? " item" : " items");
}

QString GuestDisplay::tipped() const
{
    return m_state.tip > 0 ? "Bill " + money(m_state.total) + " + tip " + money(m_state.tip) : QString();
}

QVariantList GuestDisplay::sums() const
{
    const DisplayState &bill = m_state;
    QVariantList rows;
    const auto add = [&rows](const char *label, const QString &amount) { rows << QVariant(QStringList{label, amount}); };
    // A subtotal is listed only if something below it changes the amount.
    if (bill.discount != 0 || bill.tax != 0 || bill.charges != 0 || bill.roundOff != 0)
        add("Subtotal", money(bill.subtotal));
    if (bill.discount != 0)
        add("Discount", '-' + money(bill.discount));
    if (bill.charges != 0)
        add("Charges", money(bill.charges));
    if (bill.tax != 0)
        add("Tax", money(bill.tax));
    if (bill.roundOff != 0)
        add("Round off", money(bill.roundOff));
    // With a total of 450 and a tip of 20 this adds Total 450, Tip +20 and To pay 470. Without a
    // tip no total is listed here.
    if (bill.tip > 0) {
        add("Total", money(bill.total));
        add("Tip", '+' + money(bill.tip));
        add("To pay", due());
    }
    return rows;
}

TILLORA_QML_TYPE("Tillora.Pages", GuestDisplay)
#include "moc_guest_display.cpp"
