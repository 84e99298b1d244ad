/*
 * Reads options of the host's running task and keeps them. The task is reached through one of two
 * registered host classes, the options host before the processor host. CTaskOption fetches its
 * text at the first GetValue, under a lock shared by all options, and turns it into a bool or an
 * enum value.
 */
#include "Context/TaskOptions.h"

#include "Platform/Document/Services.h"
#include "Platform/Vantle/Registry.h"
#include "Platform/Vantle/Setup.h"

#include <mutex>

namespace Velmora {

static const char16_t optionsHost[] = u"Kt.TaskOptionsHost";
static const char16_t processorHost[] = u"Kt.TaskProcessorHost";
static const Vtl::CError parseError{u"ERR_KT_FRAMEWORK_TASKOPTION_PARSE_ERROR"};
// Recursive, so that a host which asks for another option while answering GetOption doesn't block
// its own thread.
static std::recursive_mutex lock;

// Null: the host runs no tasks.
static Vtl::CPtr<Kt::ITaskOptions> getTaskOptions()
{
    if (Vtl::IsRegisteredClassName(optionsHost))
        return Vtl::CreateObject<Kt::ITaskOptionsHost>(optionsHost)->GetTaskOptions();
    if (!Vtl::IsRegisteredClassName(processorHost))
        return nullptr;
    Vtl::Trace(u"WARNING: Accessing TaskOptions through the custom TaskProcessorHost.\r\n"
               u"         This behavior will be removed in the future.\r\n"
               u"         Please use TaskOptionsHost.\r\n");
    return Vtl::CreateObject<Kt::ITaskProcessorHost>(processorHost)->GetTaskOptions();
}

// Only the older of the two hosts is asked whether an option exists.
bool HasTaskOption(const Vtl::CUnicodeString& key)
{
    if (!Vtl::IsRegisteredClassName(processorHost))
        return false;
    const auto options = Vtl::CreateObject<Kt::ITaskProcessorHost>(processorHost)->GetTaskOptions();
    // An option with an empty text counts as absent.
    return options && !options->GetOption(key).empty();
}

CTaskOption::CTaskOption(const Vtl::CUnicodeString& key, bool defaultValue)
    : key(key), names(nullptr), value(defaultValue)
{
}

CTaskOption::CTaskOption(const Vtl::CUnicodeString& key, const Vtl::CEnumItem* names, int defaultValue)
    : key(key), names(names), value(defaultValue)
{
}

int CTaskOption::GetValue()
{
    const std::lock_guard guard(lock);
    if (!isLoaded) {
        const Vtl::CPtr<Kt::ITaskOptions> options = getTaskOptions();
        const Vtl::CUnicodeString text =
            options ? options->GetOption(key) : Vtl::CSetup::GetString(u"Kt\\TaskOptions", key);
        // An empty text leaves the default, which is then kept for good. A bad text raises before
        // isLoaded is set, so the next call reads the text afresh.
        if (!text.empty() && !parse(text))
            Vtl::GenerateCheck(parseError, key, text);
        isLoaded = true;
    }
    return value;
}

bool CTaskOption::parse(const Vtl::CUnicodeString& text)
{
    if (names)
        return Vtl::FindEnumItem(text, names, value);
    // ParseBool gets a local, so value changes only when the text was good.
    bool isSet = false;
    const bool isGood = Vtl::ParseBool(text, isSet);
    if (isGood)
        value = isSet;
    return isGood;
}

}
