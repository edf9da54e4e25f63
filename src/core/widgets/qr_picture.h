#pragma once
#include <QQuickPaintedItem>
#include <QtQml/qqmlregistration.h>

// A text as a QR code, as large as its place allows. Phones need some white around it.
class QrPicture : public QQuickPaintedItem {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString text MEMBER m_text NOTIFY textChanged FINAL)
public:
    explicit QrPicture(QQuickItem *parent = nullptr);
    void paint(QPainter *painter) override;

signals:
    void textChanged();

private:
    QString m_text;
};
