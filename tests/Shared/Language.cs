using System.Globalization;
using System.Runtime.CompilerServices;

namespace Hitline.Tests;

/// <summary>Makes all tests use English numbers and texts, whatever the computer's language.</summary>
static class Language
{
    [ModuleInitializer]
    public static void Set() =>
        CultureInfo.DefaultThreadCurrentCulture = CultureInfo.DefaultThreadCurrentUICulture = CultureInfo.InvariantCulture;
}
