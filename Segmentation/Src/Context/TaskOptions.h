#pragma once

#include "Platform/Vantle/EnumItem.h"

namespace Velmora {

// Whether the host's running task has an option of this name.
bool HasTaskOption(const Vtl::CUnicodeString& key);

// An option of the host's running task: read at the first question and kept from then on. Without a task it's the
// setting of the same name in the section "Kt\TaskOptions".
class CTaskOption {
public:
    CTaskOption(const Vtl::CUnicodeString& key, bool defaultValue);
    CTaskOption(const Vtl::CUnicodeString& key, const Vtl::CEnumItem* names, int defaultValue);

    // A text that can't be read raises "ERR_KT_FRAMEWORK_TASKOPTION_PARSE_ERROR", each time.
    int GetValue();

private:
    bool parse(const Vtl::CUnicodeString& text);

    const Vtl::CUnicodeString key;
    const Vtl::CEnumItem* const names; // null: a bool
    int value;
    bool isLoaded = false;
};

}
