#pragma once
// One category of the menu: what it is called, and which station cooks it.
#include "features/menu/menu_models.h"
#include "pages/forms/record_form.h"
#include <QtQml/qqmlregistration.h>

struct CategoryValues {
    Q_GADGET
    Q_PROPERTY(QString name MEMBER name FINAL)
    Q_PROPERTY(QString image MEMBER image FINAL)             // its key
    Q_PROPERTY(QString station MEMBER station FINAL)
    Q_PROPERTY(bool onQrMenu MEMBER onQrMenu FINAL)
public:
    QString name, image, station;
    bool onQrMenu = true;
    bool operator==(const CategoryValues &) const = default;
};

class CategoryForm : public FormOf<CategoryValues> {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString categoryId MEMBER m_categoryId FINAL)             // empty: a new one
    Q_PROPERTY(QVariant stations READ stations NOTIFY changed FINAL)     // value, text, trailing
    Q_PROPERTY(QString photo READ photo NOTIFY changed FINAL)            // the address of what is stored
    Q_PROPERTY(QVariant photoTarget READ photoTarget NOTIFY changed FINAL)
public:
    using FormOf::FormOf;
    QVariantList stations() const;
    QString photo() const;
    QVariant photoTarget() const { return m_photo; }

protected:
    void start() override;
    void update() override;
    bool maySave() override { return may("menu", "change the menu"); }
    bool mayRemove() override;
    Errors check() const override;
    Task<QVariant> store(CategoryValues draft) override;
    void stored(const QVariant &result) override;
    Confirmation removal() const override;
    Task<> erase() override;

private:
    Shown<Menu> m_menu;
    QString m_categoryId;
    std::optional<MenuCategory> m_category;                  // as it was when the draft was opened
    QVariant m_photo;
};
