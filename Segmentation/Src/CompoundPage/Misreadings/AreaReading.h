#pragma once

#include "BusinessPages/KeyValue/KeyValuePageInstance.h"
#include "CompoundPage/Areas/PageArea.h"
#include "PageModels/SingleColumn/SingleColumnDocumentModelInstance.h"

namespace Velmora {

// An area of the page with the instance that is to be judged. All is lent.
struct CAreaReading {
    CAreaReading(const CDocumentModelContext& context, const CPageArea& area)
        : Context(context),
          Area(area),
          Instance(*area.Instance),
          Column(dynamic_cast<const CSingleColumnDocumentModelInstance*>(&Instance)),
          KeyValuePage(dynamic_cast<const CKeyValuePageInstance*>(&Instance)),
          TextHeight(area.GetTextHeight())
    {
    }

    const CPageContent& GetContent() const { return *Context.PageObjects->GetContent(); }
    CFoundBlocks GetBlocks() const { return Instance.GetFoundLayout()->GetBlocks(); }

    const CDocumentModelContext& Context;
    const CPageArea& Area;
    const CDocumentModelInstance& Instance;
    const CSingleColumnDocumentModelInstance* const Column; // null: it reads the area in another way
    const CKeyValuePageInstance* const KeyValuePage;        // the same
    const int TextHeight;                                   // of the area, in pixels
};

}
