#pragma once
// Stock of one item that came, went to waste or was counted. What follows from the number shows before it is saved.
#include "core/by_id.h"
#include "features/data/inventory_item.h"
#include "pages/forms/record_form.h"
#include <QtQml/qqmlregistration.h>

class RestaurantDataRepository;

struct StockValues {
    Q_GADGET
    Q_PROPERTY(int action MEMBER action FINAL)               // StockAction
    Q_PROPERTY(QString quantity MEMBER quantity FINAL)
    Q_PROPERTY(QString cost MEMBER cost FINAL)               // of one unit
    Q_PROPERTY(int reason MEMBER reason FINAL)               // WasteReason
    Q_PROPERTY(QString note MEMBER note FINAL)
public:
    int action = 0;
    QString quantity = {}, cost = {};
    int reason = 1;                                          // spoiled
    QString note = {};
    bool operator==(const StockValues &) const = default;
};

class StockForm : public FormOf<StockValues> {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString itemId MEMBER m_itemId FINAL)
    Q_PROPERTY(int action MEMBER m_action FINAL)                             // that it opens with
    Q_PROPERTY(QVariant actions READ actions NOTIFY changed FINAL)           // {value, text}
    Q_PROPERTY(bool adds READ adds NOTIFY changed FINAL)                     // stock in: else it is wastage …
    Q_PROPERTY(bool counts READ counts NOTIFY changed FINAL)                 // … or a count
    Q_PROPERTY(QString title READ title NOTIFY changed FINAL)
    Q_PROPERTY(QString help READ help NOTIFY changed FINAL)
    Q_PROPERTY(QString remark READ remark NOTIFY changed FINAL)              // on money; empty: there is nothing to say
    Q_PROPERTY(QString unit READ unit NOTIFY changed FINAL)
    Q_PROPERTY(QString symbol READ symbol NOTIFY changed FINAL)              // of the currency
    Q_PROPERTY(QVariant quick READ quick NOTIFY changed FINAL)               // quantities: {value, text}
    Q_PROPERTY(QVariantList reasons READ reasons CONSTANT FINAL)             // {value, text}
    Q_PROPERTY(QString preview READ preview NOTIFY changed FINAL)            // "10 kg · ₹2584 spent"; empty without a quantity
    Q_PROPERTY(QString saveLabel READ saveLabel NOTIFY changed FINAL)
public:
    using FormOf::FormOf;
    enum Action { StockIn, Waste, Count };                                   // as StockAction, for QML
    Q_ENUM(Action)
    QVariantList actions() const;
    bool adds() const { return m_draft.action == StockIn; }
    bool counts() const { return m_draft.action == Count; }
    QString title() const;
    QString help() const;
    QString remark() const { return adds() ? QStringLiteral("This books no money. For what you bought, use Purchases → Supplier bill instead.") : QString(); }
    QString unit() const { return item().unit; }
    QString symbol() const;
    QVariantList quick() const;
    QVariantList reasons() const;
    QString preview() const;
    QString saveLabel() const;

protected:
    void start() override;
    void update() override;
    bool write(const QString &field, const QVariant &value) override;
    bool maySave() override;
    Errors check() const override;
    Task<QVariant> store(StockValues draft) override;
    void stored(const QVariant &message) override;

private:
    const InventoryItem &item() const;
    StockValues startOf(int action) const;
    static Task<QString> record(std::shared_ptr<RestaurantDataRepository> data, QString restaurantId, QString itemId, StockValues draft, std::optional<qint64> newCost);

    QString m_itemId;
    int m_action = StockIn;
    bool m_isOpen = false;
    Shown<ById<InventoryItem>> m_items;
};
