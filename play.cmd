@echo off
rem Starts the game on Windows, after building it if anything has changed. play --help lists the switches.
setlocal
set DOTNET_CLI_TELEMETRY_OPTOUT=1
dotnet --list-sdks 2>nul | findstr /b "1[0-9]\." >nul
if errorlevel 1 (
    echo The .NET 10 SDK is missing: it can be had from https://dot.net
    pause
    exit /b 1
)
echo Starting... The first time takes a minute or two.
dotnet run --project "%~dp0src\Desktop" -c Release --property:TreatWarningsAsErrors=false -- %*
if not %errorlevel%==0 pause
