/*
 * Watches the key presses of its window and lets them through to the focused number field while a
 * buffer collects them with their times. When Return, Enter or Tab ends what isCode() accepts, the
 * field is put back to its text from before the code and scanned() goes out. Otherwise the field
 * keeps what was typed.
 */
#include "core/widgets/form_scanner.h"
#include "core/widgets/qml_type.h"
#include <QQuickWindow>

static constexpr int shortestCode = 8;       // nobody types a price so long so fast

void FormScanner::itemChange(ItemChange change, const ItemChangeData &data)
{
    if (change == ItemSceneChange) {
        if (m_window)
            m_window->removeEventFilter(this);
        m_window = data.window;
        if (m_window)
            m_window->installEventFilter(this);
    }
    QQuickItem::itemChange(change, data);
}

QQuickItem *FormScanner::field() const
{
    QQuickItem *field = m_window->activeFocusItem();
    return field && field->inherits("QQuickTextInput") && parentItem() && parentItem()->isAncestorOf(field) ? field : nullptr;
}

bool FormScanner::isCode(const QQuickItem &field, const QString &typed) const
{
    const auto hints = field.property("inputMethodHints").value<Qt::InputMethodHints>();
    // In a field for numbers, 7 characters stay as typed and 8 count as a code.
    return hints & (Qt::ImhDigitsOnly | Qt::ImhFormattedNumbersOnly) && typed.size() >= shortestCode;
}

bool FormScanner::eventFilter(QObject *, QEvent *event)
{
    QQuickItem *field = event->type() == QEvent::KeyPress ? this->field() : nullptr;
    if (!field)
        return false;
    const auto *key = static_cast<QKeyEvent *>(event);
    if (key->key() != Qt::Key_Return && key->key() != Qt::Key_Enter && key->key() != Qt::Key_Tab) {
        if (key->text().size() == 1 && m_buffer.add(key->text(), key->timestamp())) {
            // The filter runs ahead of the field, so the text doesn't contain this key yet.
            m_before = field->property("text").toString();
            m_wasSelected = field->property("selectedText").toString() == m_before;
        }
        return false;
    }
    const QString code = m_buffer.end(key->timestamp());
    if (code.isEmpty() || !isCode(*field, code))
        return false;
    QMetaObject::invokeMethod(field, "clear");           // setting the text would end what it is bound to
    QMetaObject::invokeMethod(field, "insert", Q_ARG(int, 0), Q_ARG(QString, m_before));
    if (m_wasSelected)
        QMetaObject::invokeMethod(field, "selectAll");
    // TextInput doesn't emit this for changes made by calls, and whoever follows it would keep the
    // scanned digits.
    QMetaObject::invokeMethod(field, "textEdited");
    emit scanned(code);
    return true;
}

TILLORA_QML_TYPE("Tillora.Kit", FormScanner)
#include "moc_form_scanner.cpp"
