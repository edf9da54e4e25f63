/*
 * Declares a painted QML item whose two colours share one change signal.
 */
#pragma once
#include <QQuickPaintedItem>
#include <QtQml/qqmlregistration.h>

// Around the place of something that may still come.
class DashedFrame : public QQuickPaintedItem {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QColor color MEMBER m_color NOTIFY changed FINAL)
    Q_PROPERTY(QColor fill MEMBER m_fill NOTIFY changed FINAL)
public:
    // A member property only emits its signal when set; without this connection a new colour
    // wouldn't be painted.
    explicit DashedFrame(QQuickItem *parent = nullptr) : QQuickPaintedItem(parent) { connect(this, &DashedFrame::changed, this, [this] { update(); }); }
    void paint(QPainter *painter) override;

signals:
    void changed();

private:
    QColor m_color, m_fill;
};
