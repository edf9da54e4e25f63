#pragma once
// Keeps a barcode that is scanned in a form out of its numbers: the field that has the focus gets back what stood there, and the
// Enter that ends the code doesn't save the form. It looks after the item that it stands in.
#include "core/widgets/barcode_listener.h"
#include <QPointer>

class FormScanner : public QQuickItem {
    Q_OBJECT
    QML_ELEMENT
public:
    using QQuickItem::QQuickItem;

signals:
    void scanned(const QString &code);

protected:
    virtual bool isCode(const QQuickItem &field, const QString &typed) const;        // as fast as scanners type
    void itemChange(ItemChange change, const ItemChangeData &data) override;
    bool eventFilter(QObject *window, QEvent *event) override;

private:
    QQuickItem *field() const;               // that has the focus

    ScanBuffer m_buffer;
    QPointer<QQuickWindow> m_window;
    QString m_before;                        // the first letter
    bool m_wasSelected = false;              // then, and was to be typed anew
};
