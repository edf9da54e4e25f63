#pragma once
#include <QQuickPaintedItem>
#include <QtQml/qqmlregistration.h>

// What a camera sees, as in a mirror. It fills its place; what doesn't fit is cut off.
class LivePicture : public QQuickPaintedItem {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QVariant picture MEMBER m_picture NOTIFY changed FINAL)   // QImage
    Q_PROPERTY(double radius MEMBER m_radius NOTIFY changed FINAL)
public:
    explicit LivePicture(QQuickItem *parent = nullptr);
    void paint(QPainter *painter) override;

signals:
    void changed();

private:
    QVariant m_picture;
    double m_radius = 0;
};
