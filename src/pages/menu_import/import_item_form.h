/*
 * Declares the dialog for one imported dish and the answer it gives. The ReviewCheck it is made
 * with never changes and serves as the point of comparison, while QML edits separate text fields.
 * The dialog ends with an ImportItemEdit in the answered signal, from save with the corrected row
 * or from remove with only the wish to drop it.
 */
#pragma once
// One dish of an import, to be put right before it is added.
#include "features/menu/menu_review.h"
#include "pages/dialogs/dialog_form.h"
#include <QtQml/qqmlregistration.h>

// With `remove` set, the other two fields are left at their defaults and mean nothing.
struct ImportItemEdit {
    bool remove = false;                             // from the list
    ImportRow row = {};
    bool adds = false;
};
// Lets the edit travel in the QVariant that answered carries.
Q_DECLARE_METATYPE(ImportItemEdit)

class ImportItemForm : public DialogForm {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Made by those who ask.")
    Q_PROPERTY(QString about READ about CONSTANT FINAL)                   // how it stands to the menu
    Q_PROPERTY(QString printedAs READ printedAs CONSTANT FINAL)
    Q_PROPERTY(QString elsewhere READ elsewhere CONSTANT FINAL)           // the category that has it, too
    Q_PROPERTY(QString symbol MEMBER m_symbol CONSTANT FINAL)
    Q_PROPERTY(QVariant types READ types CONSTANT FINAL)
    Q_PROPERTY(QString name MEMBER m_name NOTIFY changed FINAL)
    Q_PROPERTY(QString category MEMBER m_category NOTIFY changed FINAL)
    Q_PROPERTY(QStringList suggestions READ suggestions NOTIFY changed FINAL)
    Q_PROPERTY(bool sized MEMBER m_sized NOTIFY changed FINAL)
    Q_PROPERTY(QString price MEMBER m_price NOTIFY changed FINAL)
    Q_PROPERTY(QVariant sizes READ sizes NOTIFY changed FINAL)            // {name, price}
    Q_PROPERTY(int sizeCount READ sizeCount NOTIFY changed FINAL)
    Q_PROPERTY(QString type MEMBER m_type NOTIFY changed FINAL)           // its code
    Q_PROPERTY(bool adds MEMBER m_adds NOTIFY changed FINAL)
    Q_PROPERTY(QString error MEMBER m_error NOTIFY changed FINAL)
public:
    // addSize and removeSize keep the number of lines within these bounds, and takeSizes asks for
    // the lower one again, counting only filled lines.
    static constexpr int fewestSizes = 2, mostSizes = 8;
    ImportItemForm(const ReviewCheck &check, QString currentPrice, QStringList categories, bool adds, QString symbol);
    QString about() const;
    QString printedAs() const { return m_check.row.printedAs.value_or(QString()); }
    QString elsewhere() const { return m_check.elsewhere.value_or(QString()); }
    QVariantList types() const;
    QStringList suggestions() const;
    QVariantList sizes() const;
    int sizeCount() const { return int(m_sizes.size()); }
    Q_INVOKABLE void setSize(int place, const QString &name, const QString &price);
    Q_INVOKABLE void addSize();
    Q_INVOKABLE void removeSize(int place);
    Q_INVOKABLE void updateElsewhere();              // the dish in that category, in place of adding this one
    Q_INVOKABLE void save();
    Q_INVOKABLE void remove() { emit answered(QVariant::fromValue(ImportItemEdit{.remove = true})); }

signals:
    void changed();

private:
    struct TypedSize {
        // The price is text as typed, and is parsed only on saving. Its default allows a size to
        // be made from a name alone.
        QString name, price = {};
    };
    // Fills `row` as it goes, so the row is complete only if the message that comes back is empty.
    QString take(ImportRow &row) const;              // what was typed; gives what is wrong with it
    QString takeSizes(ImportRow &row) const;

    // The row as it was read; take compares keys with it, and save starts from it.
    const ReviewCheck m_check;
    const QString m_currentPrice;
    const QStringList m_categories;
    const QString m_symbol;
    // A price or type left empty means that none is set.
    QString m_name, m_category, m_price, m_type, m_error;
    QList<TypedSize> m_sizes;
    bool m_sized, m_adds;
};
