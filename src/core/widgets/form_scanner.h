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
    void itemChange(ItemChange change, const ItemChangeData &data) override;
    bool eventFilter(QObject *window, QEvent *event) override;

private:
    QQuickItem *numberField() const;         // that has the focus

    ScanBuffer m_buffer;
    QPointer<QQuickWindow> m_window;
    QString m_before;                        // the first letter
};
