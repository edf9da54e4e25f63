#pragma once
// A barcode scanner types its code like a keyboard, only faster than people do.
#include <QQuickItem>

class ScanBuffer {
public:
    bool add(const QString &letter, quint64 at);   // milliseconds, of the key event itself. True: a new text begins with it
    QString end(quint64 at, int shortest = 3);   // the code, or nothing when a person typed
    void reset() { m_typed.clear(); }

private:
    bool follows(quint64 at) const { return !m_typed.isEmpty() && at - m_last <= 80; }

    QString m_typed;
    quint64 m_last = 0;
};

// Around a page: hears a scanner wherever the focus is in it, except in a text field, which takes what is typed. A field of its
// own can let it listen first, by Keys.forwardTo.
class BarcodeListener : public QQuickItem {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(int shortest MEMBER m_shortest FINAL)         // that a code can be
public:
    using QQuickItem::QQuickItem;

signals:
    void began();                            // somebody types, or a scanner: before the first letter reaches a field
    void scanned(const QString &code);

protected:
    void keyPressEvent(QKeyEvent *event) override;

private:
    ScanBuffer m_buffer;
    int m_shortest = 3;
};
