#pragma once
// Somebody the restaurant buys from, new or known. Only the name is needed. The form answers with their id.
#include "core/by_id.h"
#include "features/purchases/supplier_values.h"
#include "pages/forms/record_form.h"
#include <QtQml/qqmlregistration.h>

// Opens it for a new one, and gives their id.
Task<std::optional<QString>> askForSupplier(QPointer<QObject> page, QString restaurantId);

class SupplierRecordForm : public FormOf<SupplierValues> {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString supplierId MEMBER m_supplierId NOTIFY changed FINAL)  // empty: a new one
    Q_PROPERTY(bool isBrief MEMBER m_isBrief FINAL)                          // asks for name, phone, GSTIN and note, and wants only the name to be right
    Q_PROPERTY(QString symbol READ symbol NOTIFY changed FINAL)              // of the currency
    Q_PROPERTY(QString sampleUpi READ sampleUpi CONSTANT FINAL)
    Q_PROPERTY(bool holdsTds READ holdsTds NOTIFY changed FINAL)
    Q_PROPERTY(bool hasOpening READ hasOpening NOTIFY changed FINAL)
    Q_PROPERTY(bool canArchive READ isStored NOTIFY changed FINAL)
    Q_PROPERTY(bool canRemove READ canRemove NOTIFY changed FINAL)
public:
    using FormOf::FormOf;
    QString symbol() const;
    QString sampleUpi() const { return QLatin1String(SupplierValues::sampleUpi); }
    bool holdsTds() const;
    bool hasOpening() const { return !isStored() && can("accounts"); }       // also of one who still is in the settings alone
    bool canRemove() const;

protected:
    void start() override;
    void update() override;
    bool maySave() override { return may("stock", "change suppliers"); }
    Errors check() const override;
    Task<QVariant> store(SupplierValues values) override;
    Confirmation removal() const override;
    Task<> erase() override;

private:
    bool isStored() const { return m_suppliers->contains(m_supplierId); }

    QString m_supplierId;
    bool m_isBrief = false;
    Shown<ById<Supplier>> m_suppliers;
    std::optional<Supplier> m_known;         // as they were when the form was opened
};
