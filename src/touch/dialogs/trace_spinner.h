#pragma once
#include <QQuickPaintedItem>
#include <QtQml/qqmlregistration.h>

// A bright piece of line that runs around a rounded square, for as long as something takes.
class TraceSpinner : public QQuickPaintedItem {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(double at MEMBER m_at NOTIFY changed FINAL)           // 0 to 1: one turn and a half
    Q_PROPERTY(QColor line MEMBER m_line NOTIFY changed FINAL)
    Q_PROPERTY(QColor bright MEMBER m_bright NOTIFY changed FINAL)
public:
    explicit TraceSpinner(QQuickItem *parent = nullptr);
    void paint(QPainter *painter) override;

signals:
    void changed();

private:
    double m_at = 0;
    QColor m_line, m_bright;
};
