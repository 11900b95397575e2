#pragma once

#include <QSettings>
#include <QString>
#include <QStringList>

namespace folioport {

/// A value's name, and what holds where it is missing.
template <class Value>
struct Setting {
    const char* name;
    Value otherwise{};
};

/// The program's settings, in Lumitra/Folioport.conf below the user's folder for such files. The machine's file of that
/// name gives what the user's lacks; it is never written. A value that isn't what is asked for counts as missing, and
/// what can't be written is dropped.
class DorvRegistry {
public:
    /// Without a group the program's own values.
    explicit DorvRegistry(const QString& group = {});

    int Read(const Setting<int>& setting) const { return ReadInteger(setting.name, setting.otherwise); }
    QString Read(const Setting<const char*>& setting) const { return ReadString(setting.name, setting.otherwise); }
    void Write(const Setting<int>& setting, int value) { WriteInteger(setting.name, value); }
    void Write(const Setting<bool>& setting, bool value) { WriteBool(setting.name, value); }
    void Write(const Setting<const char*>& setting, const QString& value) { WriteString(setting.name, value); }

    QString ReadString(const QString& name, const QString& otherwise = {}) const;
    int ReadInteger(const QString& name, int otherwise) const;
    bool ReadBool(const QString& name, bool otherwise) const;
    double ReadFloat(const QString& name, double otherwise) const;

    QStringList ReadNames() const;
    QStringList ReadSubKeys() const;
    bool ValueExists(const QString& name) const;
    bool KeyExists(const QString& group) const;

    void WriteString(const QString& name, const QString& value);
    void WriteInteger(const QString& name, int value);
    void WriteBool(const QString& name, bool value);
    void WriteFloat(const QString& name, double value);

    /// False when the user's file doesn't have it or can't be written.
    bool DeleteValue(const QString& name);
    bool DeleteKey(const QString& group);

private:
    void write(const QString& name, const QVariant& value);
    bool remove(const QString& name, bool isThere);

    QSettings settings_;
};

}  // namespace folioport
