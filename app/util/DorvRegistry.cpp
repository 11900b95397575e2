/*
 * Reads and writes settings through QSettings, all below the group given at construction. Numbers
 * and flags are parsed from the text that ReadString() returns, so a missing value and a malformed
 * one both end in the caller's default. Each write is synced at once, and the deletions look at
 * the user's file alone.
 */
#include "app/util/DorvRegistry.h"

#include <cmath>

namespace folioport {

DorvRegistry::DorvRegistry(const QString& group) : settings_("Lumitra", "Folioport") { settings_.beginGroup(group); }

QString DorvRegistry::ReadString(const QString& name, const QString& otherwise) const {
    const QVariant value = settings_.value(name);
    // Commas outside quotes make a list, but people who edit the file mean text.
    if (value.typeId() == QMetaType::QStringList) return value.toStringList().join(", ");
    return value.isValid() ? value.toString() : otherwise;
}

int DorvRegistry::ReadInteger(const QString& name, int otherwise) const {
    bool isNumber = false;
    const int number = ReadString(name).toInt(&isNumber);
    return isNumber ? number : otherwise;
}

bool DorvRegistry::ReadBool(const QString& name, bool otherwise) const {
    const QString value = ReadString(name).toLower();
    if (value == "true" || value == "1") return true;
    return value == "false" || value == "0" ? false : otherwise;
}

double DorvRegistry::ReadFloat(const QString& name, double otherwise) const {
    bool isNumber = false;
    const double number = ReadString(name).toDouble(&isNumber);
    return isNumber && std::isfinite(number) ? number : otherwise;
}

// With fallbacks on, this includes names that only the machine's file has.
QStringList DorvRegistry::ReadNames() const { return settings_.childKeys(); }
QStringList DorvRegistry::ReadSubKeys() const { return settings_.childGroups(); }
bool DorvRegistry::ValueExists(const QString& name) const { return settings_.contains(name); }
bool DorvRegistry::KeyExists(const QString& group) const { return settings_.childGroups().contains(group); }

void DorvRegistry::WriteString(const QString& name, const QString& value) { write(name, value); }
void DorvRegistry::WriteInteger(const QString& name, int value) { write(name, value); }
void DorvRegistry::WriteBool(const QString& name, bool value) { write(name, value); }
void DorvRegistry::WriteFloat(const QString& name, double value) { write(name, value); }

bool DorvRegistry::DeleteValue(const QString& name) {
    // With fallbacks on, contains() would also find a value that only the machine's file has,
    // which can't be deleted. The check runs before remove() is entered, and remove() turns them
    // on again.
    settings_.setFallbacksEnabled(false);
    return remove(name, settings_.contains(name));
}

bool DorvRegistry::DeleteKey(const QString& group) {
    settings_.setFallbacksEnabled(false);
    return remove(group, settings_.childGroups().contains(group));
}

void DorvRegistry::write(const QString& name, const QVariant& value) {
    settings_.setValue(name, value);
    settings_.sync();
}

bool DorvRegistry::remove(const QString& name, bool isThere) {
    // Comes before the early return, as reads need the machine's file again even when nothing is
    // deleted.
    settings_.setFallbacksEnabled(true);
    if (!isThere) return false;
    settings_.remove(name);
    settings_.sync();
    return settings_.status() == QSettings::NoError;
}

}  // namespace folioport
