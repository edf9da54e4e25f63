#pragma once
// The shifts of a day, each with its sales and whether its cash was right.
#include "features/day/shifts.h"
#include "pages/forms/restaurant_page.h"
#include <QtQml/qqmlregistration.h>

class ShiftLines : public RestaurantPage {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(int day READ day WRITE setDay NOTIFY changed FINAL)             // 0: none
    Q_PROPERTY(QVariant rows READ rows NOTIFY changed FINAL)                   // see ReportRows
public:
    using RestaurantPage::RestaurantPage;
    int day() const { return m_day; }
    void setDay(int day);
    QVariantList rows() const;

protected:
    void start() override;

private:
    int m_day = 0;
    bool m_isStarted = false;
    Shown<QList<Shift>> m_shifts;
};
