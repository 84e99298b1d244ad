#include "Comparison/ColumnsReading.h"

#include "Comparison/DocumentModelInstancesComparatorTools.h"
#include "PageModels/MarginText/MarginTextDocumentModelInstance.h"

namespace Velmora {

CColumnsReading GetColumnsReading(const CDocumentModelInstance& instance)
{
    if (const auto* single = dynamic_cast<const CSingleColumnDocumentModelInstance*>(&instance))
        return {{&single->GetTextColumn()}, single->GetIncuts()};
    if (const auto* several = dynamic_cast<const CMultyColumnDocumentModelInstance*>(&instance))
        return {{several->GetColumns().begin(), several->GetColumns().end()}, several->GetIncuts()};
    return {};
}

CColumnPointers CollectColumns(const CDocumentModelInstance& instance, CDocumentModelKinds wrappers)
{
    const CColumnsReading reading = GetColumnsReading(instance);
    CColumnPointers columns = reading.Columns;
    CInstanceParts parts;
    for (const CAnalyzedIncut& incut : reading.Incuts)
        parts.Add(incut.Instance);
    if (instance.GetKind() == DMK_CompoundPageModel) {
        parts = GetParts(instance);
    } else if (const auto* text = dynamic_cast<const CMarginTextDocumentModelInstance*>(&instance)) {
        columns = {text->GetLeftMargin(), text->GetRightMargin()};
        std::erase(columns, nullptr);
        parts = {&text->GetMainInstance()};
    } else if (wrappers.Has(instance.GetKind()) && instance.GetWrappedInstance() != nullptr) {
        parts = {instance.GetWrappedInstance()};
    }
    for (const CDocumentModelInstance* part : parts)
        columns.AppendArray(CollectColumns(*part, wrappers));
    return columns;
}

}
