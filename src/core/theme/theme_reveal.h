#pragma once
#include <QImage>
#include <QQuickPaintedItem>
#include <QtQml/qqmlregistration.h>

// The window as it was, over its new look, which shows in a circle that grows. It is a still picture, so it needs no graphics processor.
class ThemeReveal : public QQuickPaintedItem {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(double progress MEMBER m_progress NOTIFY progressChanged FINAL)     // 0 to 1
public:
    explicit ThemeReveal(QQuickItem *parent = nullptr);

    // Keeps what the window shows now; false where there is nothing to keep, or something is kept already.
    Q_INVOKABLE bool keep(const QPointF &centre);
    Q_INVOKABLE void letGo();
    void paint(QPainter *painter) override;

signals:
    void progressChanged();

private:
    QImage m_picture;
    QPointF m_centre;
    double m_progress = 0;
};
