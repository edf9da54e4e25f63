#pragma once
// What the controllers of a restaurant's pages share: the restaurant as it is now, what the signed-in person may do in it, its
// money, and live values that can be read before they are there.
//
//     void start() override { follow(m_menu, menuProvider(providers(), m_restaurantId)); }
//     void update() override { m_rows.show(rowsOf(*m_menu, m_search)); RestaurantPage::update(); }
#include "core/widgets/page_controller.h"
#include "features/account/account.h"

// A live value as a page reads it: an empty one until it is there, and when it can't be read.
template <class T>
class Shown {
public:
    const T &operator*() const
    {
        static const T none = empty();
        return m_live ? m_live->valueOr(none) : none;
    }
    const T *operator->() const { return &**this; }
    bool isReady() const { return m_live && m_live->isReady(); }
    QString failure() const { return m_live ? m_live->failure() : QString(); }   // why it can't be read; else empty

private:
    friend class RestaurantPage;
    static T empty()
    {
        if constexpr (requires { T::empty(); })
            return T::empty();
        else
            return {};
    }
    std::shared_ptr<Live<T>> m_live;
};

class RestaurantPage : public PageController {
    Q_OBJECT
    Q_PROPERTY(QString restaurantId MEMBER m_restaurantId NOTIFY changed FINAL)
public:
    using PageController::PageController;

signals:
    void changed();

protected:
    void fetch() override;                           // what others have done to menu, stock and money, within seconds

    // As the account holds it now: its settings may have changed since the page was opened, and the rights in it. Nothing once
    // the person has left it.
    const Restaurant *restaurant() const;
    bool can(const QString &permission) const;       // a key of Perms; false without a restaurant
    bool may(const QString &permission, const QString &action) const;   // or says who can: "change the logo"
    QString money(qint64 paise) const;               // "₹12.50"

    // update() follows each change of what the page shows: of a live value, of the restaurant and, where asked for, of the minute.
    template <class T>
    void follow(Shown<T> &value, std::shared_ptr<Live<T>> live);
    void followRestaurant();
    void followMinutes();
    virtual void update() { emit changed(); }

    QString m_restaurantId;
};

template <class T>
void RestaurantPage::follow(Shown<T> &value, std::shared_ptr<Live<T>> live)
{
    if (value.m_live)
        value.m_live->disconnect(this);
    value.m_live = std::move(live);
    if (!value.m_live)
        return;
    connect(value.m_live.get(), &LiveBase::changed, this, &RestaurantPage::update);
    if (value.m_live->isReady())
        update();
}
