/*
 * Tells a scanner from a person by the time between keys. Letters gather while each follows the
 * last within 80 milliseconds, and Enter or Tab that comes as quickly ends them as a code. Other
 * keys without a printable character drop what was gathered, except Shift, which may come before a
 * capital.
 */
#include "core/widgets/barcode_listener.h"
#include "core/widgets/qml_type.h"

bool ScanBuffer::add(const QString &letter, quint64 at)
{
    if (!follows(at))
        m_typed.clear();
    m_typed += letter;
    m_last = at;
    return m_typed.size() == 1;
}

QString ScanBuffer::end(quint64 at, int shortest)
{
    // Letters at 0, 30 and 60 with Enter at 90 make a code of three; Enter at 200 comes too late.
    const bool isScan = follows(at) && m_typed.size() >= shortest;
    const QString code = std::exchange(m_typed, {});
    return isScan ? code : QString();
}

// Only the end of a code is kept from the page, where Enter would save the bill.
void BarcodeListener::keyPressEvent(QKeyEvent *event)
{
    event->ignore();
    const int key = event->key();
    if (key == Qt::Key_Return || key == Qt::Key_Enter || key == Qt::Key_Tab) {
        if (const QString code = m_buffer.end(event->timestamp(), m_shortest); !code.isEmpty()) {
            event->accept();
            emit scanned(code);
        }
    } else if (event->text().size() == 1 && event->text().front() >= u' ') {
        if (m_buffer.add(event->text(), event->timestamp()))
            emit began();
    } else if (key != Qt::Key_Shift) {
        m_buffer.reset();
    }
}

TILLORA_QML_TYPE("Tillora.Kit", BarcodeListener)
#include "moc_barcode_listener.cpp"
