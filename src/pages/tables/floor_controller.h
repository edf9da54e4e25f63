/*
 * Gives QML the floor as a list of sections, each with its own list of tables, and the forms for
 * adding tables and editing one. All three classes follow the Floor, and two also follow the table
 * states to know which tables have a running order. The row structs are snapshots rebuilt on
 * update; the drafts hold numbers as typed text, which is parsed only for checking and saving. A
 * LaidSectionRow does not own its tables: they belong to the controller and have to outlive the
 * row.
 */
#pragma once
// How the floor is laid out: its sections, and the tables in each.
#include "core/widgets/row_list.h"
#include "features/tables/floor.h"
#include "features/tables/run_order.h"
#include "pages/forms/record_form.h"
#include "pages/website/qr_card_form.h"
#include <QtQml/qqmlregistration.h>

struct LaidTableRow {
    Q_GADGET
    Q_PROPERTY(QString tableId MEMBER id FINAL)
    Q_PROPERTY(QString name MEMBER name FINAL)
    Q_PROPERTY(int seats MEMBER seats FINAL)
    Q_PROPERTY(bool busy MEMBER busy FINAL)                                  // it has a running order
public:
    QString id, name;
    // 0 also stands for a table whose number of seats is not set.
    int seats = 0;
    bool busy = false;
    const QString &key() const { return id; }
    bool operator==(const LaidTableRow &) const = default;
};

struct LaidSectionRow {
    Q_GADGET
    Q_PROPERTY(QString sectionId MEMBER id FINAL)
    Q_PROPERTY(QString name MEMBER name FINAL)
    Q_PROPERTY(int count MEMBER count FINAL)
    Q_PROPERTY(QAbstractItemModel *tables MEMBER tables FINAL)
public:
    QString id, name;
    int count = 0;
    // Points into FloorController::m_rows. The equality below compares this address and not the
    // tables behind it, so a table turning busy leaves the section row equal and shows up only in
    // the inner list.
    QAbstractItemModel *tables = nullptr;
    const QString &key() const { return id; }
    bool operator==(const LaidSectionRow &) const = default;
};

class FloorController : public RestaurantPage {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString subtitle READ subtitle NOTIFY changed FINAL)
    Q_PROPERTY(bool isEmpty READ isEmpty NOTIFY changed FINAL)               // there are no sections
    Q_PROPERTY(QAbstractItemModel *sections READ sections CONSTANT FINAL)
public:
    using RestaurantPage::RestaurantPage;
    QString subtitle() const;
    // Looks at sections only: a floor with a section but no tables is not empty.
    bool isEmpty() const { return m_floor->sections.isEmpty(); }
    QAbstractItemModel *sections() { return &m_sections; }
    Q_INVOKABLE QString countOf(const QString &sectionId) const;             // "7 tables"
    Q_INVOKABLE void addSection();
    Q_INVOKABLE void renameSection(const QString &id);
    Q_INVOKABLE void deleteSection(const QString &id);

protected:
    void start() override;
    void update() override;

private:
    // Static with a guarded pointer, as each waits for a dialog during which the page may close.
    // The section goes by value for the same reason.
    static Task<> add(QPointer<FloorController> self);
    static Task<> rename(QPointer<FloorController> self, FloorSection section);
    static Task<> remove(QPointer<FloorController> self, FloorSection section);

    Shown<Floor> m_floor;
    Shown<TableStates> m_tables;
    // A map with stable addresses is needed, because the section rows point to its values.
    // update() adds entries and erases none.
    std::map<QString, RowList<LaidTableRow>> m_rows;                         // by section
    // Declared after m_rows and so destroyed before it, which means the rows here go before the
    // table lists they point to.
    RowList<LaidSectionRow> m_sections;
};

// Many tables at once.
struct NewTablesDraft {
    Q_GADGET
    Q_PROPERTY(QString sectionId MEMBER sectionId FINAL)
    Q_PROPERTY(QString prefix MEMBER prefix FINAL)
    Q_PROPERTY(QString from MEMBER from FINAL)
    Q_PROPERTY(QString count MEMBER count FINAL)
    Q_PROPERTY(QString seats MEMBER seats FINAL)
public:
    // The texts stay as typed, so a half-written number does no harm until check() sees it. By
    // default four tables with the prefix "T" are proposed; update() fills in "from" with the next
    // number for that prefix.
    QString sectionId, prefix = QStringLiteral("T"), from, count = QStringLiteral("4"), seats;
    bool operator==(const NewTablesDraft &) const = default;
};

class NewTablesForm : public FormOf<NewTablesDraft> {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString sectionId MEMBER m_sectionId FINAL)                   // to begin with; empty: the first
    Q_PROPERTY(QVariant sections READ sections NOTIFY changed FINAL)         // {value, text}
    Q_PROPERTY(QString preview READ preview NOTIFY changed FINAL)            // which ones are added
    Q_PROPERTY(QString saveLabel READ saveLabel NOTIFY changed FINAL)
public:
    using FormOf::FormOf;
    QVariantList sections() const;
    QString preview() const;
    QString saveLabel() const;

protected:
    void start() override { follow(m_floor, floorProvider(providers(), m_restaurantId)); }
    void update() override;
    // Steps in for the prefix only, which also sets the first number anew.
    bool write(const QString &field, const QVariant &value) override;
    Errors check() const override;
    Task<QVariant> store(NewTablesDraft draft) override;

private:
    // Expanded from the current m_draft at each call and not stored, so it follows each keystroke
    // that reaches the draft.
    QStringList names() const;

    Shown<Floor> m_floor;
    // Read once, when the draft is first filled; after that the section is the one in the draft.
    QString m_sectionId;
    // Set together with the first draft and never cleared, so the form proposes values only once.
    bool m_isFilled = false;
};

struct TableDraft {
    Q_GADGET
    Q_PROPERTY(QString name MEMBER name FINAL)
    Q_PROPERTY(QString seats MEMBER seats FINAL)
    Q_PROPERTY(QString sectionId MEMBER sectionId FINAL)
public:
    // Empty seats mean that no number is set; numberIn() turns them back into no value on saving.
    QString name, seats, sectionId;
    bool operator==(const TableDraft &) const = default;
};

class TableEditForm : public FormOf<TableDraft> {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString tableId MEMBER m_tableId FINAL)
    Q_PROPERTY(QString title READ title NOTIFY changed FINAL)
    Q_PROPERTY(QString subtitle READ subtitle NOTIFY changed FINAL)
    Q_PROPERTY(QVariantList sections READ sections NOTIFY changed FINAL)     // {value, text}; none where there is only one
public:
    using FormOf::FormOf;
    // Uses the opened name, so the heading does not change while a new one is typed.
    QString title() const { return "Table " + m_opened.name; }
    QString subtitle() const;
    QVariantList sections() const;
    Q_INVOKABLE void showCode() { showTableQr(this, m_restaurantId, m_tableId); }

protected:
    void start() override;
    void update() override;
    Errors check() const override;
    Task<QVariant> store(TableDraft draft) override;
    // Depends on m_tables, which is why this form follows the table states besides the floor.
    bool mayRemove() override;
    Confirmation removal() const override;
    Task<> erase() override;

private:
    Shown<Floor> m_floor;
    Shown<TableStates> m_tables;
    // The table is looked up by this id on each update and not kept as a pointer, since the floor
    // may be replaced.
    QString m_tableId;
};
