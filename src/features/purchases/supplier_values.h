#pragma once
// A supplier as somebody typed them into a form, and the supplier that it makes or what to correct first.
#include "features/data/supplier.h"
#include <QObject>

struct SupplierValues {
    Q_GADGET
    Q_PROPERTY(QString name MEMBER name FINAL)
    Q_PROPERTY(QString phone MEMBER phone FINAL)
    Q_PROPERTY(QString contactPerson MEMBER contactPerson FINAL)
    Q_PROPERTY(QString termsDays MEMBER termsDays FINAL)
    Q_PROPERTY(QString gstin MEMBER gstin FINAL)
    Q_PROPERTY(QString tdsRate MEMBER tdsRate FINAL)         // in percent
    Q_PROPERTY(QString pan MEMBER pan FINAL)
    Q_PROPERTY(QString upi MEMBER upi FINAL)
    Q_PROPERTY(QString email MEMBER email FINAL)
    Q_PROPERTY(QString address MEMBER address FINAL)
    Q_PROPERTY(QString note MEMBER note FINAL)
    Q_PROPERTY(QString opening MEMBER opening FINAL)         // of a new one: what is owed to them already
    Q_PROPERTY(bool archived MEMBER archived FINAL)
public:
    QString name = {}, phone = {}, contactPerson = {}, termsDays = {}, gstin = {}, tdsRate = {}, pan = {}, upi = {}, email = {}, address = {}, note = {}, opening = {};
    bool archived = false;

    static constexpr const char *sampleUpi = "freshfarms@okhdfcbank";
    static SupplierValues of(const Supplier &supplier);
    Supplier on(Supplier supplier) const;                    // what was typed, written over them
    QList<std::pair<QString, QString>> complaints(bool withTds) const;       // by field
    bool operator==(const SupplierValues &) const = default;
};
