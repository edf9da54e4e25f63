#pragma once
// What was read of a menu, compared with the one that is there. Only what is ticked is added, and nothing before "Add".
#include "core/widgets/row_list.h"
#include "features/menu/menu_review.h"
#include "pages/menu_import/menu_import_controller.h"
#include <QtQml/qqmlregistration.h>

struct ReviewRow {
    Q_GADGET
    Q_PROPERTY(int rowId MEMBER id FINAL)
    Q_PROPERTY(QString category MEMBER category FINAL)       // stands above it; empty below another one of it
    Q_PROPERTY(bool newCategory MEMBER newCategory FINAL)
    Q_PROPERTY(QString name MEMBER name FINAL)
    Q_PROPERTY(QString price MEMBER price FINAL)
    Q_PROPERTY(bool hasPrice MEMBER hasPrice FINAL)
    Q_PROPERTY(QString note MEMBER note FINAL)
    Q_PROPERTY(bool unsure MEMBER unsure FINAL)
    Q_PROPERTY(QString foodType MEMBER foodType FINAL)
    Q_PROPERTY(QString mark MEMBER mark FINAL)               // "Update"
    Q_PROPERTY(int tone MEMBER tone FINAL)                   // of the mark, a Tint
    Q_PROPERTY(bool ticked MEMBER ticked FINAL)
    Q_PROPERTY(bool struck MEMBER struck FINAL)              // it is there twice
public:
    int id = 0;
    QString category, name, price, note, foodType, mark;
    bool newCategory = false, hasPrice = false, unsure = false, ticked = false, struck = false;
    int tone = 0;
    QString key() const { return QString::number(id); }
    bool operator==(const ReviewRow &) const = default;
};

class MenuReviewController : public RestaurantPage {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QVariant found MEMBER m_given FINAL)                        // FoundMenu
    Q_PROPERTY(QAbstractItemModel *rows READ rows CONSTANT FINAL)
    Q_PROPERTY(QString summary READ summary NOTIFY changed FINAL)          // "We found 12 items"
    Q_PROPERTY(QString source READ source NOTIFY changed FINAL)            // and how many of them are new
    Q_PROPERTY(QVariant notes READ notes NOTIFY changed FINAL)             // {text, warns}
    Q_PROPERTY(QVariant rates READ rates NOTIFY changed FINAL)             // {value, text} of GST; empty where nobody needs to choose
    Q_PROPERTY(double rate READ rate WRITE setRate NOTIFY changed FINAL)   // −1: none
    Q_PROPERTY(QVariant filters READ filters NOTIFY changed FINAL)         // {value, text}
    Q_PROPERTY(int filter READ filter WRITE setFilter NOTIFY changed FINAL)
    Q_PROPERTY(QString emptyText READ emptyText NOTIFY changed FINAL)      // where the filter leaves nothing
    Q_PROPERTY(bool allTicked READ allTicked NOTIFY changed FINAL)
    Q_PROPERTY(QString addLabel READ addLabel NOTIFY changed FINAL)
    Q_PROPERTY(bool canAdd READ canAdd NOTIFY changed FINAL)
    Q_PROPERTY(QVariant done MEMBER m_done NOTIFY changed FINAL)           // {title, facts: [{label, value, warns}]}, once it is on the menu
public:
    using RestaurantPage::RestaurantPage;
    QAbstractItemModel *rows() { return &m_rows; }
    QString summary() const;
    QString source() const;
    QVariantList notes() const;
    QVariantList rates() const;
    double rate() const { return m_rate.value_or(-1); }
    void setRate(double rate);
    QVariantList filters() const;
    int filter() const { return int(m_filter); }
    void setFilter(int filter);
    QString emptyText() const;
    bool allTicked() const { return tickedCount() == m_checks.size(); }
    QString addLabel() const;
    bool canAdd() const { return !m_adding && tickedCount() > 0; }
    Q_INVOKABLE void toggle(int rowId);              // one without a price is opened in its place
    Q_INVOKABLE void toggleAll();
    Q_INVOKABLE void edit(int rowId);
    Q_INVOKABLE void add();
    Q_INVOKABLE void leave();

signals:
    void left(bool imported);

protected:
    void start() override;
    void update() override;

private:
    bool pricesIncludeTax() const;           // of new dishes
    struct Item {
        int id;
        ImportRow row;
        std::optional<bool> ticked = {};             // by hand
    };
    enum class Filter { All, ToCheck, Off };

    bool isTicked(qsizetype place) const;
    bool needsCheck(const ReviewCheck &check) const;
    bool passes(qsizetype place) const;
    qsizetype tickedCount() const;
    qsizetype countOf(ReviewState state) const;
    qsizetype toCheckCount() const;
    bool asksForRate() const;
    QString priceText(const QList<ImportSize> &sizes) const;
    ReviewRow rowOf(qsizetype place) const;
    void showRows();
    void chooseUsualRate();
    QStringList categoryNames() const;
    static Task<> editItem(QPointer<MenuReviewController> self, int rowId);
    static Task<> addTicked(QPointer<MenuReviewController> self);
    static Task<> askToLeave(QPointer<MenuReviewController> self);

    QVariant m_given, m_done;
    FoundMenu m_found;
    QList<Item> m_items;
    QList<ReviewCheck> m_checks;                     // one for each
    Shown<Menu> m_menu;
    RowList<ReviewRow> m_rows;
    Filter m_filter = Filter::All;
    std::optional<double> m_rate, m_usualRate;
    bool m_hasRate = false, m_adding = false;
};
