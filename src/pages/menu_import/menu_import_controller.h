#pragma once
// The ways to bring a whole menu in: photos, files, pasted rows. It reads them and says which screen comes next.
#include "features/menu/menu_file.h"
#include "features/menu/menu_scan.h"
#include "features/menu/menu_table.h"
#include "pages/forms/restaurant_page.h"
#include <QtQml/qqmlregistration.h>
#include <QVariant>

struct ImportTable {                                  // read, but nobody knows yet which column is which
    QList<QStringList> rows;
    QString what = {}, source = {};                   // "menu.xlsx", "From menu.xlsx"
    ColumnMap columns = {};
};
Q_DECLARE_METATYPE(ImportTable)

struct FoundMenu {                                    // ready to be looked through
    QList<ImportRow> rows;
    QString source;
    QStringList skipped = {};
    std::optional<MenuScan> scan = {};
    bool isUntaxed = false;                           // it says so itself
};
Q_DECLARE_METATYPE(FoundMenu)
FoundMenu foundOn(const MenuScan &scan, const QString &when = {});
QString counted(qsizetype count, const char *one, const char *several);      // "1 item"

class MenuImportController : public RestaurantPage {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(bool hasDishes READ hasDishes NOTIFY changed FINAL)
    Q_PROPERTY(QVariant latest READ latest NOTIFY changed FINAL)     // the newest scan: {title, detail, canDismiss}; else nothing
public:
    using RestaurantPage::RestaurantPage;
    bool hasDishes() const { return !m_menu->dishes.isEmpty(); }
    QVariant latest() const;
    Q_INVOKABLE void loadLatest();
    Q_INVOKABLE void openLatest();
    Q_INVOKABLE void dismissLatest();
    Q_INVOKABLE void pickFile(bool excel);
    Q_INVOKABLE void readPasted(const QVariant &table, bool fromChat);
    Q_INVOKABLE void readTable(const QVariant &table, const QVariant &columns);
    Q_INVOKABLE void pasteCopied();                   // Ctrl+V
    Q_INVOKABLE void shareSheet();

signals:
    void fileRefused(const QString &fileName, bool excel, const QVariant &help);
    void columnsWanted(const QVariant &table);
    void menuFound(const QVariant &menu);
    void scanWanted(const QString &scanId);
    void pasteWanted(const QString &text);

protected:
    void start() override;

private:
    static Task<> load(QPointer<MenuImportController> self);
    static Task<> readFile(QPointer<MenuImportController> self, bool excel);
    void read(ImportTable table);
    MenuScans scans() const;
    QString whenScanned() const;

    Shown<Menu> m_menu;
    std::optional<MenuScan> m_latest;
};
