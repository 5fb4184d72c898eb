import android.app.Activity;
import android.content.Intent;
import android.os.Bundle;

/**
 * Opens the app from the home screen. If the icon started AppActivity itself, Android would close every page above it,
 * such as the bank's page of a customer who has just confirmed the payment in the bank's app.
 */
public class MainActivity extends Activity {
    @Override
    protected void onCreate(Bundle savedState) {
        super.onCreate(savedState);
        // If the app is already open, it only needs to reappear.
        if (isTaskRoot()) startActivity(new Intent(this, AppActivity.class));
        finish();
    }
}
