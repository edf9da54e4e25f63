#pragma once
#include <QQuickPaintedItem>
#include <QtQml/qqmlregistration.h>

// How much of a wait is left, as a part of a circle.
class WaitArc : public QQuickPaintedItem {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(double part MEMBER m_part NOTIFY changed FINAL)   // 0 to 1
    Q_PROPERTY(QColor color MEMBER m_color NOTIFY changed FINAL)
    Q_PROPERTY(QColor track MEMBER m_track NOTIFY changed FINAL)
public:
    explicit WaitArc(QQuickItem *parent = nullptr) : QQuickPaintedItem(parent) { connect(this, &WaitArc::changed, this, [this] { update(); }); }
    void paint(QPainter *painter) override;

signals:
    void changed();

private:
    double m_part = 0;
    QColor m_color, m_track;
};
