/*
 * Adds the desk's rows and figures to HomeBoard and offers them to QML. The row structs carry
 * finished texts, so the view has nothing to format, and each has a key and an equality for its
 * RowList. The base class calls for new content through arrange(), which fills the private lists.
 * The models stay the same objects for the life of the board, while their rows change.
 */
#pragma once
// What the desktop's home shows besides: the tables with guests, the orders that guests have sent from there, and what this PC does
// for the restaurant.
#include "features/tables/run_order.h"
#include "pages/home/home_board.h"

// A forward declaration is enough here, as a shared_ptr member can hold an incomplete type.
class LanController;
class PrintStationWorker;

struct HomeRow {                             // a table or a bill
    Q_GADGET
    Q_PROPERTY(QString rowId MEMBER id FINAL)
    Q_PROPERTY(QString initials MEMBER initials FINAL)
    Q_PROPERTY(QString title MEMBER title FINAL)
    Q_PROPERTY(QString detail MEMBER detail FINAL)
    Q_PROPERTY(QString badge MEMBER badge FINAL)
    Q_PROPERTY(int tone MEMBER tone FINAL)
    Q_PROPERTY(QString amount MEMBER amount FINAL)
    Q_PROPERTY(bool struck MEMBER struck FINAL)
public:
    QString id, initials, title, detail, badge;
    // A Tint::Kind, held as a number for QML.
    int tone = 0;
    QString amount;
    bool struck = false;
    // Tables and bills are in separate lists, so a key has to be unique only within its own.
    const QString &key() const { return id; }
    // Compares every field, so a row with a new text or tone no longer equals its earlier self.
    bool operator==(const HomeRow &) const = default;
};

// An order sent by guests, as texts. who and note are empty if the order gives nothing for them.
struct GuestRow {
    Q_GADGET
    Q_PROPERTY(QString table MEMBER table FINAL)
    Q_PROPERTY(QString who MEMBER who FINAL)
    Q_PROPERTY(QString dishes MEMBER dishes FINAL)
    Q_PROPERTY(QString note MEMBER note FINAL)
    Q_PROPERTY(QString amount MEMBER amount FINAL)
public:
    // The id has no property: it serves as the key and is not visible to QML.
    QString id, table, who, dishes, note, amount;
    const QString &key() const { return id; }
    bool operator==(const GuestRow &) const = default;
};

// Something this PC does for the restaurant, with its state in words and a tone.
struct DutyRow {
    Q_GADGET
    Q_PROPERTY(int tone MEMBER tone FINAL)
    Q_PROPERTY(QString title MEMBER title FINAL)
    Q_PROPERTY(QString detail MEMBER detail FINAL)
    Q_PROPERTY(QString setting MEMBER setting FINAL)     // where it is changed
public:
    // A fixed name for the duty, not taken from data, and hidden from QML.
    QString id;
    int tone = 0;
    QString title, detail, setting;
    const QString &key() const { return id; }
    bool operator==(const DutyRow &) const = default;
};

// Most properties are renewed by changed(); the figures have a signal of their own, sent only when
// they differ.
class DeskBoard : public HomeBoard {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString date READ date NOTIFY changed FINAL)
    Q_PROPERTY(QVariantList figures MEMBER m_figures NOTIFY figuresChanged FINAL)            // {label, value}
    Q_PROPERTY(int open READ open NOTIFY changed FINAL)                                      // tables, whatever the filter
    Q_PROPERTY(int filter READ filter WRITE setFilter NOTIFY changed FINAL)
    Q_PROPERTY(QVariantList filters READ filters CONSTANT FINAL)                             // {value, text}
    Q_PROPERTY(QString nothingOpen READ nothingOpen NOTIFY changed FINAL)
    Q_PROPERTY(QString waiterCalls READ waiterCalls NOTIFY changed FINAL)                    // "T4, T9"
    Q_PROPERTY(QAbstractItemModel *tables READ tables CONSTANT FINAL)
    Q_PROPERTY(QAbstractItemModel *bills READ bills CONSTANT FINAL)
    Q_PROPERTY(QAbstractItemModel *guests READ guests CONSTANT FINAL)
    Q_PROPERTY(QAbstractItemModel *duties READ duties CONSTANT FINAL)
public:
    using HomeBoard::HomeBoard;
    QString date() const;
    int open() const { return m_open; }
    int filter() const { return m_filter; }
    // Expects a value from filters(), 0 to 3, since nothingOpen() uses it as an index unchecked.
    void setFilter(int filter);
    QVariantList filters() const;
    QString nothingOpen() const;
    // Empty when no table is calling.
    QString waiterCalls() const { return calling().join(QStringLiteral(", ")); }
    QAbstractItemModel *tables() { return &m_tableRows; }
    QAbstractItemModel *bills() { return &m_billRows; }
    QAbstractItemModel *guests() { return &m_guestRows; }
    QAbstractItemModel *duties() { return &m_dutyRows; }

    Q_INVOKABLE void closeDay();

signals:
    void figuresChanged();
    // Carries the business day as today() gives it, which after midnight can still be the day
    // before.
    void closing(int day);

protected:
    void start() override;
    // Rebuilds all parts; it expects start() to have set the station and the network.
    void arrange() override;

private:
    void showFigures();
    void showTables();
    void showBills();
    void showGuests();
    void showDuties();

    std::shared_ptr<PrintStationWorker> m_station;
    std::shared_ptr<LanController> m_lan;
    Shown<Menu> m_menu;
    // Empty at first, so the first restaurant has its menu followed.
    QString m_menuOf;                        // that restaurant
    // Kept to tell whether newly made figures differ.
    QVariantList m_figures;
    // m_open is written by showTables() alone and counts the tables before the filter.
    int m_filter = 0, m_open = 0;
    RowList<HomeRow> m_tableRows, m_billRows;
    RowList<GuestRow> m_guestRows;
    RowList<DutyRow> m_dutyRows;
};
