#pragma once

#include "Context/DocumentModelContext.h"
#include "Models/DocumentModelGenerator.h"
#include "Rxyc/RxycPage.h"
#include "Toolset/Test/Canvas.h"
#include "Toolset/Test/LanguageSettings.h"

// Print of real letters, as a page model gets it.

namespace Test {

inline Velmora::CDocumentModelContext MakeContext(const CCanvas& canvas, const char* language = "en")
{
    using namespace Velmora;
    CDocumentModelContext context;
    context.PageObjects = Corvaine::IPageObjects::Create(canvas.GetImage(Image::IT_BlackWhite), InLanguage(language));
    context.Recognizer = new Corvaine::IRecognizer;
    context.SetRegion(context.PageObjects->GetIntermediateRegion());
    context.SetOptionalObject(new CRxycPage(*context.GetRegion(), context.PageObjects));
    return context;
}

// All that the model has to offer for the page.
template<class TGenerator>
Velmora::CDocumentModelInstances Read(const Velmora::CDocumentModelContext& context)
{
    const Vtl::CPtr<Velmora::CDocumentModelGenerator> generator = new TGenerator;
    generator->Initialize(context);
    Velmora::CDocumentModelInstances instances;
    while (const auto instance = generator->GetNextInstanceAtLeast(Velmora::CQuality::WorstQuality))
        instances.Add(instance);
    return instances;
}

}
