#pragma once
// Whoever edits a record changes only what they typed: others may have changed the rest since it was opened.
//   takeChanges(stored, before, after, &Supplier::name, &Supplier::phone);

template <class Record, class... Fields>
void takeChanges(Record &stored, const Record &before, const Record &after, Fields... fields)
{
    ((before.*fields != after.*fields ? void(stored.*fields = after.*fields) : void()), ...);
}
