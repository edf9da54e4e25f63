#pragma once
// The kitchen's screen, open, on a bad evening: a KOT came late, guests have paid before their food was ready, and now the line is cut.
class DemoTill;
class Person;

void cutOffKitchen(DemoTill &demo, Person &cook);
