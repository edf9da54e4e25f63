#pragma once
// Everything about one dish. Both user interfaces edit the same values; they differ in where sizes stand: in the first group of
// variants or, with `hasPriceList`, in a list of prices of their own.
#include "features/menu/dish_draft.h"
#include "pages/forms/record_form.h"
#include "pages/menu/stock_links.h"

struct DishValues {
    Q_GADGET
    Q_PROPERTY(QString name MEMBER name FINAL)
    Q_PROPERTY(QString image MEMBER image FINAL)             // its key
    Q_PROPERTY(QString food MEMBER food FINAL)               // "v", "n", "e" or ""
    Q_PROPERTY(QString category MEMBER category FINAL)
    Q_PROPERTY(QString station MEMBER station FINAL)         // empty: that of its category
    Q_PROPERTY(bool active MEMBER active FINAL)
    Q_PROPERTY(bool onQrMenu MEMBER onQrMenu FINAL)
    Q_PROPERTY(bool favourite MEMBER favourite FINAL)
    Q_PROPERTY(bool byWeight MEMBER byWeight FINAL)
    Q_PROPERTY(QString unit MEMBER unit FINAL)
    Q_PROPERTY(bool priceAtBilling MEMBER priceAtBilling FINAL)
    Q_PROPERTY(QString price MEMBER price FINAL)
    Q_PROPERTY(bool taxed MEMBER taxed FINAL)
    Q_PROPERTY(bool inclusive MEMBER inclusive FINAL)
    Q_PROPERTY(double rate MEMBER rate FINAL)                // percent; 0: customRate holds
    Q_PROPERTY(QString customRate MEMBER customRate FINAL)
    Q_PROPERTY(QString hsn MEMBER hsn FINAL)
    Q_PROPERTY(QStringList barcodes MEMBER barcodes FINAL)
    Q_PROPERTY(QString code MEMBER code FINAL)               // typed, not added to them yet
    Q_PROPERTY(QString plu MEMBER plu FINAL)
public:
    QString name, image, food = QStringLiteral("v"), category, station;
    bool active = true, onQrMenu = true, favourite = false, byWeight = false;
    QString unit = QStringLiteral("kg");
    bool priceAtBilling = false;
    QString price;
    bool taxed = false, inclusive = false;
    double rate = 5;
    QString customRate, hsn;
    QStringList barcodes;
    QString code, plu;
    QList<StockLink> links;
    std::optional<GroupDraft> priceList;
    QList<GroupDraft> groups;
    bool operator==(const DishValues &) const = default;
};

struct GroupRow {
    Q_GADGET
    Q_PROPERTY(QString groupId MEMBER id FINAL)
    Q_PROPERTY(QString name MEMBER name FINAL)
public:
    QString id, name;
    const QString &key() const { return id; }
    bool operator==(const GroupRow &) const = default;
};

struct OptionRow {
    Q_GADGET
    Q_PROPERTY(QString optionId MEMBER id FINAL)
    Q_PROPERTY(QString name MEMBER name FINAL)
    Q_PROPERTY(QString price MEMBER price FINAL)
    Q_PROPERTY(QString stock MEMBER stock FINAL)             // what it takes on top; empty for nothing
public:
    QString id, name, price, stock;
    const QString &key() const { return id; }
    bool operator==(const OptionRow &) const = default;
};

class DishForm : public FormOf<DishValues> {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString dishId MEMBER m_dishId FINAL)                     // empty: a new one …
    Q_PROPERTY(QString categoryId MEMBER m_categoryId FINAL)             // … of this category
    Q_PROPERTY(bool hasPriceList MEMBER m_hasPriceList FINAL)
    Q_PROPERTY(bool hasCodes MEMBER m_hasCodes FINAL)                    // barcodes and the scale's code can be edited, too
    Q_PROPERTY(QString symbol READ symbol NOTIFY changed FINAL)          // of its money
    Q_PROPERTY(QString photo READ photo NOTIFY changed FINAL)            // the address of what is stored
    Q_PROPERTY(QVariant photoTarget READ photoTarget NOTIFY changed FINAL)
    Q_PROPERTY(QVariant categories READ categories NOTIFY changed FINAL)
    Q_PROPERTY(QVariant stations READ stations NOTIFY changed FINAL)     // the first one: as its category
    Q_PROPERTY(QString stationName READ stationName NOTIFY changed FINAL)
    Q_PROPERTY(bool ownStation READ hasOwnStation NOTIFY changed FINAL)
    Q_PROPERTY(bool categoryOffQr READ isCategoryOffQr NOTIFY changed FINAL)
    Q_PROPERTY(bool bySize READ isBySize NOTIFY changed FINAL)           // the first group has the price
    Q_PROPERTY(QAbstractItemModel *groups READ groups CONSTANT FINAL)
    Q_PROPERTY(QString firstGroup READ firstGroup NOTIFY changed FINAL)  // its id
    Q_PROPERTY(QString firstGroupName READ firstGroupName NOTIFY changed FINAL)
    Q_PROPERTY(QString priceList READ priceList NOTIFY changed FINAL)    // its id; empty for a single price
    Q_PROPERTY(QString priceListName READ priceListName NOTIFY changed FINAL)
    Q_PROPERTY(QString fresh MEMBER m_fresh NOTIFY changed FINAL)        // the group or option that was just added
    Q_PROPERTY(StockLinks *stock READ stock CONSTANT FINAL)
    Q_PROPERTY(StockLinks *optionStock READ optionStock CONSTANT FINAL)  // of the option that editStock() was called for
    Q_PROPERTY(QString stockOption READ stockOption NOTIFY changed FINAL)    // its name
    Q_PROPERTY(bool hasItems READ hasItems NOTIFY changed FINAL)         // there is a stock
    Q_PROPERTY(bool full READ isFull NOTIFY changed FINAL)               // of barcodes
public:
    using FormOf::FormOf;
    QString symbol() const;
    QString photo() const;
    QVariant photoTarget() const { return m_photo; }
    QVariantList categories() const;
    QVariantList stations() const;
    QString stationName() const;
    bool hasOwnStation() const { return m_menu->stations.contains(m_draft.station); }
    bool isCategoryOffQr() const;
    bool isBySize() const;
    QAbstractItemModel *groups() { return &m_groups; }
    QString firstGroup() const { return m_draft.groups.isEmpty() ? QString() : m_draft.groups.first().id; }
    QString firstGroupName() const { return m_draft.groups.isEmpty() ? QString() : m_draft.groups.first().name.trimmed(); }
    QString priceList() const { return m_draft.priceList ? m_draft.priceList->id : QString(); }
    QString priceListName() const { return m_draft.priceList ? m_draft.priceList->name : QString(); }
    StockLinks *stock() { return &m_stock; }
    StockLinks *optionStock() { return &m_optionStock; }
    QString stockOption() const;
    bool hasItems() const { return !m_items->isEmpty(); }
    bool isFull() const { return m_draft.barcodes.size() >= Dish::mostBarcodes; }

    Q_INVOKABLE bool mayChooseCategory();                                // or says that there is none
    Q_INVOKABLE QAbstractItemModel *optionsOf(const QString &groupId);   // also of the list of prices
    Q_INVOKABLE void addGroup();
    Q_INVOKABLE void addOption(const QString &groupId);
    Q_INVOKABLE void removeGroup(const QString &groupId);
    Q_INVOKABLE void removeOption(const QString &optionId);              // its group goes with the last one
    Q_INVOKABLE void nameGroup(const QString &groupId, const QString &name);
    Q_INVOKABLE void nameOption(const QString &optionId, const QString &name);
    Q_INVOKABLE void priceOption(const QString &optionId, const QString &price);
    Q_INVOKABLE void editStock(const QString &optionId);
    Q_INVOKABLE void addPrice();                                         // the first time, the single price becomes a list
    Q_INVOKABLE void addCodes();                                         // those typed
    Q_INVOKABLE void scan(const QString &code);                          // while something else was being typed
    Q_INVOKABLE void removeCode(const QString &code);
    Q_INVOKABLE QString kindOf(const QString &code) const;

protected:
    void start() override;
    void update() override;
    bool write(const QString &field, const QVariant &value) override;
    bool maySave() override;
    bool mayRemove() override;
    Errors check() const override;
    Task<QVariant> store(DishValues draft) override;
    void stored(const QVariant &result) override;
    Confirmation removal() const override;
    Task<> erase() override;

private:
    DishValues valuesOf(const Dish &dish) const;
    DishValues newValues() const;
    DishBuild build() const;
    QStringList typedCodes() const;                          // that it doesn't have yet
    GroupDraft *groupWith(const QString &id);
    OptionDraft *optionWith(const QString &id);
    QString newId() const;
    void useSinglePrice();                                   // in place of a list with one left

    Shown<Menu> m_menu;
    Shown<ById<InventoryItem>> m_items;
    QString m_dishId, m_categoryId, m_fresh, m_stockOption;
    bool m_hasPriceList = false, m_hasCodes = false;
    std::optional<Dish> m_dish;                              // as it was when the draft was opened
    QVariant m_photo;
    RowList<GroupRow> m_groups;
    std::map<QString, RowList<OptionRow> *> m_options;       // by group
    StockLinks m_stock{this}, m_optionStock{this};
};
